/*
 * Stands in for the native plugins in the web build, so that callers can use one `Phone` interface
 * everywhere. `ready` never resolves, so code that awaits it never continues on the web. Methods
 * that have a result to deliver either reject or resolve to a neutral value, and plain commands do
 * nothing.
 */
import type { Phone } from '../../base/phone'

/**
 * A function rather than one shared promise, so that a rejection arises only when a method is
 * called and not while this module loads.
 */
const noPlugin = () => Promise.reject(new Error('This plugin is not available in the web build'))
const noLocator = { start: () => {}, stop: () => {} }

/** The `Phone` of the web build. Uses browser APIs where they exist; the other methods do nothing or reject. */
export const browserPhone: Phone = {
  isMobileApp: false,
  ready: new Promise(() => {}),
  device: { uuid: '', platform: '', version: '' },
  // An empty object reads as a configuration with nothing set.
  managedConfiguration: () => Promise.resolve({}),
  // `window.alert` blocks, so the promise resolves after the user has closed the dialog, as
  // callers that await it expect. The title and button label are dropped.
  alert: message => Promise.resolve(window.alert(message)),
  confirm: message => Promise.resolve(window.confirm(message)),
  exitApp: () => window.close(),
  openInSystemBrowser: url => void window.open(url, '_blank', 'noopener,noreferrer'),
  launchApp: () => Promise.resolve(false),
  openInAppBrowser(url) {
    window.open(url, '_blank', 'noopener,noreferrer')
    // With `noopener`, `window.open` returns null, so there is no window to control and the
    // handle's methods do nothing.
    return { show: () => {}, close: () => {}, go: () => {}, setGlobals: () => {} }
  },
  safariView: { isAvailable: () => Promise.resolve(false), show: noPlugin, hide: () => {} },
  intune: { signIn: noPlugin, restart: () => location.reload() },
  locationPermissions: {
    CAN_ASK: undefined,
    locationPermissionStatus: noPlugin,
    isEnabled: () => Promise.resolve(false),
    enable: () => {},
    requestLocationPermission: noPlugin,
    openLocationPermissionSettings: () => {},
    listenLocationPermissionChange: () => {},
    listenLocationStatusChange: () => {},
  },
  bluetoothPermissions: {
    isEnabled: noPlugin,
    enable: () => {},
    listenBluetoothStatusChange: () => {},
    nearbyDevice: () => {},
    isNearbyDeviceEnabled: noPlugin,
    listenNearByDeviceStatusChange: () => {},
  },
  locators: { INFSOFT: noLocator, SIGNIFY: noLocator, POINTR: noLocator },
  // Returns a stop function, so callers can end the watch without checking the build.
  watchHeading: () => () => {},
  qrScanner: {
    checkCameraPermission: noPlugin,
    show: noPlugin,
    scan: noPlugin,
    getStatus: noPlugin,
    openSettings: () => {},
    destroy: () => {},
  },
  pushPlugin: { requestPermission: noPlugin, getNotificationPermissionStatus: noPlugin, getToken: noPlugin },
  // Not reached by writes on the web, since `whenTokenKnown` is left undefined there.
  cookie: () => Promise.reject(new Error('The web build reads cookies from document.cookie')),
  clearCookies: () => Promise.resolve(),
  clearCache: () => Promise.resolve(),
  takePhoto: () => Promise.reject(new Error('The web build takes photos through a file input')),
  setPrivacyScreen: () => {},
  lockOrientation: () => {},
  onBackButton: () => {},
  onResume: () => () => {},
  onLink: () => {},
}
