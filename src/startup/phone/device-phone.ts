/*
 * Builds a phone object whose methods forward to native plugins and turn their callbacks into
 * promises. One-shot calls go through `callPlugin`, which rejects with an `Error` when a plugin
 * reports failure. Location and Bluetooth requests are also held back until `deviceready` has
 * fired. Continuing events, such as resume or a permission change, are passed to listeners
 * instead. Where the platforms' plugins differ, the method checks for Android and brings the
 * replies to one shape if it can.
 */
import type { BrowserEvents, Phone } from '../../base/phone'
import type { DeviceBridge } from './device-bridge'
import { deviceLocators } from './device-locators'

type Callback<T> = (value: T) => void

/** Wraps a plugin call with success and failure callbacks in a promise. */
const callPlugin = <T>(invoke: (success: Callback<T>, failure: Callback<unknown>) => void) =>
  new Promise<T>((resolve, reject) =>
    invoke(resolve, error => reject(error instanceof Error ? error : new Error(String(error)))),
  )

/**
 * The plugin's values are read as properties of the event object itself, not from `detail`, hence
 * the cast to a plain record.
 */
const onWindowEvent = (name: string, listener: (event: Record<string, unknown>) => void) =>
  window.addEventListener(name, event => listener(event as unknown as Record<string, unknown>))

/** The `Phone` of a real device: delegates each method to its native plugin. */
export function devicePhone(bridge: DeviceBridge): Phone {
  // These four plugins are read from the bridge once, when the phone is created. Others, such as
  // `dialogs`, are looked up when a method is called.
  const { locationPermissions: location, qrScanner: qr, push, safariViewController: safari } = bridge
  // The listener is added as soon as the phone is created. Once resolved, the promise stays
  // resolved, so later calls need no further event.
  const ready = new Promise<void>(resolve => document.addEventListener('deviceready', () => resolve(), { once: true }))
  // A method called too early returns a pending promise, and the plugin is not touched until
  // `ready` resolves.
  const whenReady = <T>(invoke: (success: Callback<T>, failure: Callback<unknown>) => void) =>
    ready.then(() => callPlugin(invoke))
  // A function rather than a constant, so the platform is read at each use and need not be known
  // when the phone is created.
  const isAndroid = () => bridge.device.platform === 'Android'

  return {
    isMobileApp: true,
    ready,
    get device() {
      return bridge.device
    },
    managedConfiguration: () =>
      callPlugin((success, failure) => bridge.managedConfiguration.getConfiguration(success, failure)),
    // Resolves when the dialog is closed. The wrapper around `closed` drops anything the plugin
    // passes, so the result is `undefined`.
    alert: (message, title, button) =>
      callPlugin(closed => bridge.dialogs.alert(message, () => closed(), title, button)),
    // Only button 1 counts as consent: a reply of 2 resolves to `false`.
    confirm: message =>
      callPlugin<number>(chosen => bridge.dialogs.confirm(message, chosen)).then(button => button === 1),
    exitApp: () => bridge.app.exitApp(),
    openInSystemBrowser: url => void bridge.inAppBrowser.open(url, '_system', ''),
    // Does not reject: if `canLaunch` fails, `launch` is skipped, and a failure of either gives
    // `false`.
    async launchApp(uri, packageName) {
      // An absent or empty `packageName` leaves the key out altogether instead of passing it as
      // `undefined`.
      const app = { uri, ...(packageName && { packageName }) }
      try {
        await callPlugin((success, failure) => bridge.appLauncher.canLaunch(app, success, failure))
        await callPlugin((success, failure) => bridge.appLauncher.launch(app, success, failure))
        return true
      } catch {
        return false
      }
    },
    openInAppBrowser(url, options, handlers: BrowserEvents) {
      const browser = bridge.inAppBrowser.open(url, '_blank', options)
      // Each listener looks up its handler when the event fires, so callers may omit handlers they
      // do not need.
      browser.addEventListener('loadstart', ({ url }) => handlers.loadStart?.(url))
      browser.addEventListener('loadstop', ({ url }) => handlers.loadStop?.(url))
      // An event without a code is reported as 0, so the handler gets a number.
      browser.addEventListener('loaderror', ({ url, code = 0 }) => handlers.loadError?.(url, code))
      browser.addEventListener('exit', () => handlers.exit?.())
      return {
        show: () => browser.show(),
        close: () => browser.close(),
        go: url => browser.executeScript({ code: `location.href = ${JSON.stringify(url)}` }),
        // The values must survive JSON, so functions are dropped. They are set on the current
        // page's `window` and do not carry over to the next page.
        setGlobals: values => browser.executeScript({ code: `Object.assign(window, ${JSON.stringify(values)})` }),
      }
    },
    safariView: {
      isAvailable: () => callPlugin(success => safari.isAvailable(success)),
      // The callback may receive other events while the view is open. Only `closed` settles the
      // promise, so awaiting `show` means waiting for the user to finish.
      show: url =>
        callPlugin((closed, failure) =>
          safari.show({ url, hidden: false, animated: true }, ({ event }) => event === 'closed' && closed(), failure),
        ),
      hide: () => safari.hide(),
    },
    ...(bridge.nativeRequest && {
      // Exists only if the bridge has the plugin, so callers must check for it. String data is
      // parsed as JSON, and text that does not parse rejects the promise; other data is returned
      // as it is.
      nativeRequest: url =>
        callPlugin<{ data: unknown }>((success, failure) => bridge.nativeRequest!.get(url, success, failure)).then(
          ({ data }) => (typeof data === 'string' ? (JSON.parse(data) as unknown) : data),
        ),
    }),
    intune: {
      async signIn({ email, clientId, clientSecret, tenantId }) {
        const reply = await callPlugin<unknown>((success, failure) =>
          bridge.intune.login(email, clientId, clientSecret, tenantId, success, failure),
        )
        // Outside Android the reply is the token itself, so it must be handled before the cast
        // below. 'a-token' gives `restartRequired: false`, while an Android reply with
        // `initialLogin: true` gives `restartRequired: true`.
        if (!isAndroid()) return { token: String(reply), restartRequired: false }
        const { token, initialLogin } = reply as { token: string; initialLogin: boolean }
        return { token, restartRequired: initialLogin }
      },
      restart: () => bridge.intune.restart(),
    },
    cookie: (server, name) =>
      callPlugin<{ cookieValue: string }>((success, failure) =>
        bridge.cookies.getCookieValue(server, name, success, failure),
      ).then(({ cookieValue }) => cookieValue),
    clearCookies: () => callPlugin((success, failure) => bridge.cookies.clear(() => success(), failure)),
    clearCache: () => callPlugin((success, failure) => bridge.cache.clear(() => success(), failure)),
    takePhoto: () =>
      callPlugin((success, failure) =>
        bridge.camera.getPicture(success, failure, { quality: 50, correctOrientation: true }),
      ),
    setPrivacyScreen: on => (on ? bridge.privacyScreen.enable() : bridge.privacyScreen.disable()),
    lockOrientation: orientation => (orientation ? bridge.orientation.lock(orientation) : bridge.orientation.unlock()),
    onBackButton: pressed => void ready.then(() => document.addEventListener('backbutton', pressed, { capture: true })),
    // Removal works only with the same function object, so the returned function keeps hold of
    // `resumed`.
    onResume(resumed) {
      document.addEventListener('resume', resumed)
      return () => document.removeEventListener('resume', resumed)
    },
    onLink: opened => bridge.universalLinks.subscribe(null, ({ url }) => opened(url)),
    locationPermissions: {
      // A getter, so the constant is read from the plugin on use and not copied while the phone is
      // being created.
      get CAN_ASK() {
        return location.CAN_ASK
      },
      locationPermissionStatus: () => whenReady(success => location.locationPermissionStatus(success)),
      isEnabled: () => whenReady(success => location.locationServicesEnabled(success)),
      enable: () => void ready.then(() => location.enableLocationServices()),
      requestLocationPermission: () => whenReady(success => location.requestLocationPermission(success)),
      openLocationPermissionSettings: () => void ready.then(() => location.openLocationPermissionSettings()),
      listenLocationPermissionChange: changed =>
        onWindowEvent('locationPermissionChanged', event => changed(event['locationPermission'])),
      // `Boolean` turns a missing field into `false`. The permission listener above passes its
      // value on unchanged.
      listenLocationStatusChange: changed =>
        onWindowEvent('locationServicesEnabledChanged', event => changed(Boolean(event['locationServicesEnabled']))),
    },
    bluetoothPermissions: {
      isEnabled: () => whenReady(success => location.bluetoothEnabled(success)),
      enable: () => void ready.then(() => isAndroid() && location.enableBluetooth()),
      listenBluetoothStatusChange: changed =>
        onWindowEvent('bluetoothEnabledChanged', event => changed(Boolean(event['bluetoothEnabled']))),
      nearbyDevice: () => void ready.then(() => isAndroid() && location.requestNearbyDevice()),
      // `null` means that the question does not apply outside Android, which callers can tell
      // apart from a refusal.
      isNearbyDeviceEnabled: () =>
        whenReady(success => (isAndroid() ? location.nearbyDeviceEnabled(success) : success(null))),
      listenNearByDeviceStatusChange: changed =>
        onWindowEvent('nearByDeviceStatusChanged', event => changed(Boolean(event['nearByDeviceStatus']))),
    },
    locators: deviceLocators,
    // Without a compass plugin nothing is reported, and the returned stop function is still
    // callable. Errors are logged and not passed to the caller.
    watchHeading(changed) {
      const id = bridge.compass?.watchHeading(({ magneticHeading }) => changed(magneticHeading), console.warn)
      return () => bridge.compass?.clearWatch(id)
    },
    qrScanner: {
      // An error from `prepare` does not reject. The status is fetched instead, so a refused
      // camera resolves to something like `{ authorized: false, denied: true }`.
      checkCameraPermission: () =>
        callPlugin(success => qr.prepare((error, status) => (error ? qr.getStatus(success) : success(status)))),
      show: () => callPlugin(success => qr.show(success)),
      // Adapts a callback that takes the error first. Unlike in `checkCameraPermission`, an error
      // here rejects the promise.
      scan: () => callPlugin((success, failure) => qr.scan((error, text) => (error ? failure(error) : success(text)))),
      getStatus: () => callPlugin(success => qr.getStatus(success)),
      openSettings: () => qr.openSettings(),
      destroy: () => qr.destroy(),
    },
    pushPlugin: {
      requestPermission: () => callPlugin((success, failure) => push.grantPermission(() => success(), failure)),
      // The two plugins' answers are passed on untranslated, so callers must understand the values
      // of both platforms.
      getNotificationPermissionStatus: () =>
        isAndroid()
          ? callPlugin((success, failure) => push.hasPermission(success, failure))
          : bridge.permissionStatus.getNotificationPermissionStatus(),
      getToken: () => callPlugin((success, failure) => push.getToken(success, failure)),
    },
  }
}
