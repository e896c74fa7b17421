/*
 * Simulates the phone's location, Bluetooth, positioning and compass features in memory. The
 * switches hold the current settings, and one event target carries switch changes, position
 * reports and headings to subscribers. App calls and test controls both change settings through
 * `setSwitch`, so listeners hear of either. If the script asks for walks, starting a locator also
 * starts a simulated walk that feeds the same events.
 */
import type { Locator, Phone, PositioningProvider } from '../../base/phone'
import { startFakeWalk } from './fake-walk'

/** The phone's settings that positioning depends on. */
interface Switches {
  locationPermission: unknown
  locationServices: boolean
  bluetooth: boolean
  nearbyDevices: boolean
}

export interface SensorScript {
  switches?: Partial<Switches>
  /** Reports a walk along the corridor while a positioning kit runs. */
  walks?: boolean
}

export interface SensorControls {
  /** Simulates a change in the phone's settings. */
  setSwitch<K extends keyof Switches>(name: K, value: Switches[K]): void
  /** Sends a report to every callback that was ever registered with this kit, as the real plugins do. */
  reportPosition(provider: PositioningProvider, report: unknown): void
  reportHeading(degrees: number): void
}

interface Dependencies {
  /**
   * Returns a function that logs its arguments under `name`. Creating it records nothing until it
   * is called.
   */
  recordCall: (name: string) => (...details: unknown[]) => void
  /** Resolves with the user's choice in the system dialog. */
  promptForLocation: () => Promise<unknown>
  isAndroid: () => boolean
}

type Sensors = Pick<Phone, 'locationPermissions' | 'bluetoothPermissions' | 'locators' | 'watchHeading'>

/** The fake phone's location services, Bluetooth, positioning kits and compass. */
export function createFakeSensors(script: SensorScript, deps: Dependencies): Sensors & SensorControls {
  const { recordCall, promptForLocation, isAndroid } = deps
  // By default everything is on, but location permission has not been asked for yet. Scripted
  // switches come last and override these values.
  const switches: Switches = {
    locationPermission: 'can-ask',
    locationServices: true,
    bluetooth: true,
    nearbyDevices: true,
    ...script.switches,
  }
  // Switch names, provider names and 'heading' share this target as event names, so they must stay
  // distinct.
  const events = new EventTarget()
  const dispatch = (name: string, detail: unknown) => void events.dispatchEvent(new CustomEvent(name, { detail }))
  const subscribeTo =
    (name: string) =>
    <T>(listener: (value: T) => void) => {
      const handler = (event: Event) => listener((event as CustomEvent<T>).detail)
      events.addEventListener(name, handler)
      return () => events.removeEventListener(name, handler)
    }

  // The value is stored before the event is sent, so a listener that queries the setting already
  // sees the new one.
  const setSwitch: SensorControls['setSwitch'] = (name, value) => {
    switches[name] = value
    dispatch(name, value)
  }
  // `locationPermission` is excluded because its value is not a boolean, so it cannot simply be
  // set to `true`.
  const turnOn = (name: Exclude<keyof Switches, 'locationPermission'>, call: string) => () => {
    recordCall(call)()
    setSwitch(name, true)
  }
  const reports = { reportPosition: dispatch, reportHeading: (degrees: number) => dispatch('heading', degrees) }
  let stopWalk: (() => void) | undefined
  const createLocator = (provider: PositioningProvider): Locator => ({
    start(config, onReport) {
      recordCall('startLocator')(provider, config)
      // The unsubscribe function is dropped on purpose: callbacks keep receiving reports after
      // `stop`, and a second `start` adds another one.
      subscribeTo(provider)(onReport)
      if (script.walks) stopWalk = startFakeWalk(provider, reports)
    },
    stop() {
      recordCall('stopLocator')(provider)
      // Does nothing if no walk was started, so `stop` may be called before `start`.
      stopWalk?.()
    },
  })

  return {
    locationPermissions: {
      CAN_ASK: 'can-ask',
      locationPermissionStatus: () => Promise.resolve(switches.locationPermission),
      isEnabled: () => Promise.resolve(switches.locationServices),
      enable: turnOn('locationServices', 'enableLocation'),
      // The user's choice also reaches permission listeners. If the prompt rejects, the switch
      // keeps its old value and the caller gets the rejection.
      requestLocationPermission: async () => setSwitch('locationPermission', await promptForLocation()),
      openLocationPermissionSettings: recordCall('openLocationPermissionSettings'),
      listenLocationPermissionChange: subscribeTo('locationPermission'),
      listenLocationStatusChange: subscribeTo('locationServices'),
    },
    bluetoothPermissions: {
      isEnabled: () => Promise.resolve(switches.bluetooth),
      enable: turnOn('bluetooth', 'enableBluetooth'),
      listenBluetoothStatusChange: subscribeTo('bluetooth'),
      nearbyDevice: turnOn('nearbyDevices', 'requestNearbyDevice'),
      // Gives `null` outside Android, as the real phone does, whatever the switch holds.
      isNearbyDeviceEnabled: () => Promise.resolve(isAndroid() ? switches.nearbyDevices : null),
      listenNearByDeviceStatusChange: subscribeTo('nearbyDevices'),
    },
    locators: { INFSOFT: createLocator('INFSOFT'), SIGNIFY: createLocator('SIGNIFY'), POINTR: createLocator('POINTR') },
    watchHeading: subscribeTo('heading'),
    setSwitch,
    ...reports,
  }
}
