/**
 * Everything that the phone does for the app. The web page has a version in which the device never becomes ready
 * and harmless answers stand for the rest, so no caller asks where it runs unless the screen itself differs.
 */
export interface Phone {
  readonly isMobileApp: boolean
  /** The moment from which the phone's plugins answer; never comes on the web. */
  readonly ready: Promise<void>
  /** Known from `ready` on. */
  readonly device: { uuid: string; platform: string; version: string }
  /** What a device manager imposes on the app; nothing where nobody manages the device. */
  managedConfiguration(): Promise<Record<string, unknown> | null>
  alert(message: string, title?: string, button?: string): Promise<void>
  confirm(message: string): Promise<boolean>
  exitApp(): void
  openInSystemBrowser(url: string): void
  /** Opens an address in the app that it belongs to or, on Android, in one of that package name; false: not there. */
  launchApp(url: string, packageName?: string): Promise<boolean>
  /** Opens a page over the app; `options` is the browser's own option text. */
  openInAppBrowser(url: string, options: string, handlers: BrowserEvents): InAppBrowser
  /** A second browser, for pages that refuse to be shown inside an app. */
  readonly safariView: SafariView
  /** Asks a server from outside the web view; missing on some phones. */
  readonly nativeRequest?: (url: string) => Promise<unknown>
  /** Signs in people whose device is managed by Intune. */
  readonly intune: Intune
  readonly locationPermissions: LocationPermissions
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
  /** Hears the device's back button; without a hearer it does what the system does. */
  onBackButton(pressed: () => void): void
  /** Hears the app coming back from the background, until the result is called. */
  onResume(resumed: () => void): () => void
  /** Hears of links that the system hands to the app: those of its own scheme, and those of its servers. */
  onLink(opened: (url: string) => void): void
}

export interface BrowserEvents {
  loadStart?(url: string): void
  loadStop?(url: string): void
  loadError?(url: string, code: number): void
  /** It is closed, by whomever. */
  exit?(): void
}

export interface InAppBrowser {
  /** One that was opened hidden appears. */
  show(): void
  close(): void
  /** Leads the open browser to another page. */
  go(url: string): void
  /** Tells the page that it is shown inside the app. */
  setGlobals(values: Readonly<Record<string, unknown>>): void
}

export interface SafariView {
  isAvailable(): Promise<boolean>
  /** Resolves when it is closed, rejects when it cannot show the page. */
  show(url: string): Promise<void>
  hide(): void
}

export interface Intune {
  signIn(who: { email: string; clientId: string; clientSecret: string; tenantId: string }): Promise<{
    token: string
    restartRequired: boolean
  }>
  /** Starts the whole app anew. */
  restart(): void
}

/** The plugins below answer from the moment on at which the device is ready. */
export interface LocationPermissions {
  /** The answer while the system still lets the app ask. */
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

export interface ScannerStatus {
  authorized: boolean
  denied: boolean
}

export interface QrScanner {
  /** Asks for the camera where that is still possible. */
  checkCameraPermission(): Promise<ScannerStatus>
  /** Shows what the camera sees behind the page. */
  show(): Promise<ScannerStatus>
  /** The scanned text. */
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

/** How a browser window over the app looks that is opened for a page of somebody else. */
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
