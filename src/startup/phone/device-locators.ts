/*
 * Passes start and stop requests to three positioning plugins, looked up on `globalThis` at each
 * call, so a missing plugin turns them into no-ops.
 */
import type { Phone } from '../../base/phone'

/** Adapts the three positioning kits' plugins to one interface. */
export const deviceLocators: Phone['locators'] = {
  INFSOFT: {
    start({ apiKey, locationId }, onReport) {
      globalThis.infsoftLocatorPlugin?.initialize(apiKey, locationId)
      globalThis.infsoftLocatorPlugin?.onReceiveLocationData(onReport)
    },
    stop: () => globalThis.infsoftLocatorPlugin?.stopScan(),
  },
  SIGNIFY: {
    start({ apiKey }, onReport) {
      globalThis.signifyLocatorPlugin?.initialize(apiKey)
      // This kit needs a separate `start` call; the other two go straight from `initialize` to
      // registering the callback.
      globalThis.signifyLocatorPlugin?.start()
      globalThis.signifyLocatorPlugin?.onReceiveLocationData(onReport)
    },
    stop: () => globalThis.signifyLocatorPlugin?.stop(),
  },
  POINTR: {
    start({ apiKey }, onReport) {
      globalThis.pointrLocatorPlugin?.initialize(apiKey)
      globalThis.pointrLocatorPlugin?.onReceiveLocationData(onReport)
    },
    stop: () => globalThis.pointrLocatorPlugin?.stop(),
  },
}
