/**
 * Declares the shape of the native plugins for the compiler; nothing here exists at runtime. The
 * plugins report through callbacks, mostly a success and a failure one, while the app's `Phone`
 * interface uses promises, so an adapter has to sit between the two. The globals at the end may be
 * undefined, and code has to test for them before use.
 */
type Callback<T = unknown> = (value: T) => void
type AsyncMethod<T = unknown> = (success: Callback<T>, failure: Callback) => void

interface BrowserEvent {
  url: string
  code?: number
}

/** The plugins that the native shell injects as the global `deviceBridge` before the app starts. */
export interface DeviceBridge {
  device: { uuid: string; platform: string; version: string }
  dialogs: {
    alert(message: string, closed: () => void, title?: string, button?: string): void
    /** Calls back with the number of the pressed button: 1 for "OK". */
    confirm(message: string, callback: Callback<number>): void
  }
  app: { exitApp(): void }
  /**
   * Can deliver null, and the values are `unknown`, so their types have to be checked before use.
   */
  managedConfiguration: { getConfiguration: AsyncMethod<Record<string, unknown> | null> }
  appLauncher: {
    /**
     * Has no boolean result: the answer is which of the two callbacks runs.
     */
    canLaunch(app: AppToLaunch, success: Callback, failure: Callback): void
    launch(app: AppToLaunch, success: Callback, failure: Callback): void
  }
  inAppBrowser: {
    open(
      url: string,
      target: '_blank' | '_system',
      options: string,
    ): {
      /**
       * One listener signature serves all four events, which is why `code` is optional.
       */
      addEventListener(name: 'loadstart' | 'loadstop' | 'loaderror' | 'exit', listener: Callback<BrowserEvent>): void
      show(): void
      close(): void
      executeScript(script: { code: string }): void
    }
  }
  safariViewController: {
    isAvailable(callback: Callback<boolean>): void
    /**
     * The listener receives every kind of event and has to tell them apart by the `event` string.
     */
    show(
      options: { url: string; hidden: false; animated: true },
      listener: Callback<{ event: string }>,
      failure: Callback,
    ): void
    hide(): void
  }
  /** Missing on some phones. */
  nativeRequest?: { get(url: string, success: Callback<{ data: unknown }>, failure: Callback): void }
  intune: {
    /**
     * Four strings in a row: the compiler cannot notice if two of them are swapped.
     */
    login(
      email: string,
      clientId: string,
      clientSecret: string,
      tenantId: string,
      success: Callback,
      failure: Callback,
    ): void
    restart(): void
  }
  /**
   * The type admits only null as the event name, so a subscriber cannot narrow the links it
   * receives.
   */
  universalLinks: { subscribe(eventName: null, opened: Callback<{ url: string }>): void }
  cookies: {
    /**
     * The value arrives wrapped in an object, unlike the plain string of `push.getToken`.
     */
    getCookieValue(server: string, name: string, success: Callback<{ cookieValue: string }>, failure: Callback): void
    clear: AsyncMethod
  }
  cache: { clear: AsyncMethod }
  camera: { getPicture(success: Callback<string>, failure: Callback, options: object): void }
  privacyScreen: { enable(): void; disable(): void }
  orientation: { lock(orientation: 'portrait'): void; unlock(): void }
  locationPermissions: {
    /**
     * Typed as `unknown`, like the status passed to the callbacks, so code can compare the two but
     * not rely on a particular value.
     */
    CAN_ASK: unknown
    locationPermissionStatus(callback: Callback): void
    /**
     * This and the other queries in this group take no failure callback, so a caller cannot learn
     * of an error through them.
     */
    locationServicesEnabled(callback: Callback<boolean>): void
    enableLocationServices(): void
    requestLocationPermission(callback: Callback): void
    openLocationPermissionSettings(): void
    bluetoothEnabled(callback: Callback<boolean>): void
    enableBluetooth(): void
    nearbyDeviceEnabled(callback: Callback<boolean>): void
    requestNearbyDevice(): void
  }
  /** Missing on phones without a compass. */
  compass?: {
    /**
     * Returns the id that `clearWatch` needs; a caller that drops it cannot end the watch.
     */
    watchHeading(success: Callback<{ magneticHeading: number }>, failure: Callback): unknown
    clearWatch(id: unknown): void
  }
  qrScanner: {
    /**
     * Takes the error as the first argument, as `scan` does, whereas `show` and `getStatus` pass
     * only a status.
     */
    prepare(callback: (error: unknown, status: ScannerStatus) => void): void
    show(callback: Callback<ScannerStatus>): void
    scan(callback: (error: unknown, text: string) => void): void
    getStatus(callback: Callback<ScannerStatus>): void
    openSettings(): void
    destroy(): void
  }
  push: { grantPermission: AsyncMethod; hasPermission: AsyncMethod<boolean>; getToken: AsyncMethod<string> }
  /** Provides the notification permission status on iOS, where the push plugin does not. */
  permissionStatus: { getNotificationPermissionStatus(): Promise<unknown> }
}

interface AppToLaunch {
  uri: string
  packageName?: string
}

/**
 * Two separate flags, so the type also allows a status that is neither authorized nor denied.
 */
interface ScannerStatus {
  authorized: boolean
  denied: boolean
}

interface LocatorPlugin {
  initialize(apiKey: string, locationId?: unknown): void
  onReceiveLocationData(callback: Callback): void
}

declare global {
  // Each positioning kit registers its own global, if the app was built with it.
  var infsoftLocatorPlugin: (LocatorPlugin & { stopScan(): void }) | undefined
  // The kits differ in their controls: this one has both `start` and `stop`, the one above only
  // `stopScan`, and the one below only `stop`.
  var signifyLocatorPlugin: (LocatorPlugin & { start(): void; stop(): void }) | undefined
  var pointrLocatorPlugin: (LocatorPlugin & { stop(): void }) | undefined
  // Declared with `var` because only that makes it a typed property of `globalThis`. When it is
  // undefined, the phone build falls back to the fake phone.
  var deviceBridge: DeviceBridge | undefined
}
