/**
 * The native device API. The web build has a no-op implementation whose `ready` never resolves, so callers need to
 * check the platform only where the UI differs.
 */
export interface Phone {
  readonly isMobileApp: boolean
  /** Resolves when the native plugins are usable. Never resolves on the web. */
  readonly ready: Promise<void>
  /** Available once `ready` has resolved. */
  readonly device: { uuid: string; platform: string; version: string }
  /** The configuration set by mobile device management, or null on an unmanaged device. */
  managedConfiguration(): Promise<Record<string, unknown> | null>
  alert(message: string, title?: string, button?: string): Promise<void>
  confirm(message: string): Promise<boolean>
  exitApp(): void
  openInSystemBrowser(url: string): void
  /**
   * Opens a URL in the app that handles it or, on Android, in the app with `packageName`. Resolves to false if that app
   * is not installed.
   */
  launchApp(url: string, packageName?: string): Promise<boolean>
  /** Opens a page on top of the app. `options` is the in-app browser plugin's option string. */
  openInAppBrowser(url: string, options: string, handlers: BrowserEvents): InAppBrowser
  /** An alternative browser, for pages that refuse to load in an embedded web view. */
  readonly safariView: SafariView
  /** Sends an HTTP request natively, bypassing the web view. Not available on all phones. */
  readonly nativeRequest?: (url: string) => Promise<unknown>
  /** Signs in people whose device is managed by Intune. */
  readonly intune: Intune
  readonly locationPermissions: LocationPermissions
  readonly bluetoothPermissions: BluetoothPermissions
  /** The indoor positioning kits, by provider. */
  readonly locators: Readonly<Record<PositioningProvider, Locator>>
  /**
   * Reports the compass's magnetic heading in degrees, or nothing on a device without a compass. Returns an unsubscribe
   * function.
   */
  watchHeading(changed: (degrees: number) => void): () => void
  readonly qrScanner: QrScanner
  readonly pushPlugin: PushPlugin
  /** The value of a server's cookie, which the page itself cannot read. */
  cookie(server: string, name: string): Promise<string>
  clearCookies(): Promise<void>
  clearCache(): Promise<void>
  /** A picture from the camera, upright, as base64. */
  takePhoto(): Promise<string>
  setPrivacyScreen(on: boolean): void
  /** Null lets the screen turn freely. */
  lockOrientation(orientation: 'portrait' | null): void
  /** Adds a listener for the hardware back button. Without a listener the system default applies. */
  onBackButton(pressed: () => void): void
  /** Adds a listener for the app's return from the background. Returns an unsubscribe function. */
  onResume(resumed: () => void): () => void
  /** Adds a listener for deep links: URLs with the app's own scheme or on one of its servers. */
  onLink(opened: (url: string) => void): void
}

export interface BrowserEvents {
  loadStart?(url: string): void
  loadStop?(url: string): void
  loadError?(url: string, code: number): void
  /** Called when the browser closes, whether the user or the app closed it. */
  exit?(): void
}

export interface InAppBrowser {
  /** Reveals a browser that was opened hidden. */
  show(): void
  close(): void
  /** Navigates the open browser to another URL. */
  go(url: string): void
  /** Sets global variables in the loaded page, so that the page can detect that it runs inside the app. */
  setGlobals(values: Readonly<Record<string, unknown>>): void
}

export interface SafariView {
  isAvailable(): Promise<boolean>
  /** Resolves when the view is closed. Rejects if the page cannot be shown. */
  show(url: string): Promise<void>
  hide(): void
}

export interface Intune {
  signIn(who: { email: string; clientId: string; clientSecret: string; tenantId: string }): Promise<{
    token: string
    restartRequired: boolean
  }>
  /** Restarts the whole app. */
  restart(): void
}

/** This plugin and the ones below are usable only after `Phone.ready` has resolved. */
export interface LocationPermissions {
  /** The status value which means that the app may still prompt for the permission. */
  readonly CAN_ASK: unknown
  /** "always", "when-in-use" or another text. */
  locationPermissionStatus(): Promise<unknown>
  /** Whether location services are on. */
  isEnabled(): Promise<boolean>
  enable(): void
  requestLocationPermission(): Promise<unknown>
  openLocationPermissionSettings(): void
  listenLocationPermissionChange(changed: (permission: unknown) => void): void
  listenLocationStatusChange(changed: (isEnabled: boolean) => void): void
}

export interface BluetoothPermissions {
  /** Whether Bluetooth is on. */
  isEnabled(): Promise<boolean>
  /** Prompts the user to turn Bluetooth on. Android only. */
  enable(): void
  listenBluetoothStatusChange(changed: (isEnabled: boolean) => void): void
  /** Prompts for the nearby-device permission. Android only. */
  nearbyDevice(): void
  /** Resolves to null on platforms that have no such permission. */
  isNearbyDeviceEnabled(): Promise<boolean | null>
  listenNearByDeviceStatusChange(changed: (isGranted: boolean) => void): void
}

export type PositioningProvider = 'INFSOFT' | 'SIGNIFY' | 'POINTR'

/** Does nothing if the app was built without this kit. */
export interface Locator {
  /** A report is a record, or a byte buffer with its JSON. The kit may keep calling `onReport` after `stop`. */
  start(config: { apiKey: string; locationId?: unknown }, onReport: (report: unknown) => void): void
  stop(): void
}

export interface ScannerStatus {
  authorized: boolean
  denied: boolean
}

export interface QrScanner {
  /** Prompts for camera permission if the system still allows a prompt. */
  checkCameraPermission(): Promise<ScannerStatus>
  /** Shows the camera preview behind the web view. */
  show(): Promise<ScannerStatus>
  /** Resolves with the scanned text. */
  scan(): Promise<string>
  getStatus(): Promise<ScannerStatus>
  openSettings(): void
  destroy(): void
}

export interface PushPlugin {
  /** Rejects when the user refuses. */
  requestPermission(): Promise<void>
  /** True, "OK" or "permission granted": allowed; "permission not asked": not asked yet. */
  getNotificationPermissionStatus(): Promise<unknown>
  getToken(): Promise<string>
}

/** The in-app browser's option string for third-party pages. */
export const inAppBrowserOptions = ({ platform }: Pick<Phone['device'], 'platform'>) =>
  platform === 'Android'
    ? 'location=yes,closebuttoncaption=Back to Auralo,hideurlbar=yes,lefttoright=no,zoom=no,closebuttoncolor=#2e384d,navigationbuttoncolor=#2e384d,'
    : 'location=no,closebuttoncaption=Back to Auralo,closebuttoncolor=#ffffff,navigationbuttoncolor=#ffffff,toolbarcolor=#69707f,'

let installed: Phone | undefined

export function installPhone(phone: Phone) {
  installed = phone
}

export function usePhone(): Phone {
  if (!installed) throw new Error('the phone is not installed yet')
  return installed
}
