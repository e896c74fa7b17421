type Answer<T = unknown> = (value: T) => void
type Asked<T = unknown> = (success: Answer<T>, failure: Answer) => void

interface BrowserEvent {
  url: string
  code?: number
}

/** The plugins that the phone's shell puts into the page as `deviceBridge`, before the app begins. */
export interface DeviceBridge {
  device: { uuid: string; platform: string; version: string }
  dialogs: {
    alert(message: string, closed: () => void, title?: string, button?: string): void
    /** Answers with the number of the button: 1 for "OK". */
    confirm(message: string, answer: Answer<number>): void
  }
  app: { exitApp(): void }
  managedConfiguration: { getConfiguration: Asked<Record<string, unknown> | null> }
  appLauncher: {
    canLaunch(app: AppToLaunch, success: Answer, failure: Answer): void
    launch(app: AppToLaunch, success: Answer, failure: Answer): void
  }
  inAppBrowser: {
    open(
      url: string,
      target: '_blank' | '_system',
      options: string,
    ): {
      addEventListener(name: 'loadstart' | 'loadstop' | 'loaderror' | 'exit', listener: Answer<BrowserEvent>): void
      show(): void
      close(): void
      executeScript(script: { code: string }): void
    }
  }
  safariViewController: {
    isAvailable(answer: Answer<boolean>): void
    show(
      options: { url: string; hidden: false; animated: true },
      listener: Answer<{ event: string }>,
      failure: Answer,
    ): void
    hide(): void
  }
  /** Missing on some phones. */
  nativeRequest?: { get(url: string, success: Answer<{ data: unknown }>, failure: Answer): void }
  intune: {
    login(
      email: string,
      clientId: string,
      clientSecret: string,
      tenantId: string,
      success: Answer,
      failure: Answer,
    ): void
    restart(): void
  }
  universalLinks: { subscribe(eventName: null, opened: Answer<{ url: string }>): void }
  cookies: {
    getCookieValue(server: string, name: string, success: Answer<{ cookieValue: string }>, failure: Answer): void
    clear: Asked
  }
  cache: { clear: Asked }
  camera: { getPicture(success: Answer<string>, failure: Answer, options: object): void }
  privacyScreen: { enable(): void; disable(): void }
  orientation: { lock(orientation: 'portrait'): void; unlock(): void }
  locationPermissions: {
    CAN_ASK: unknown
    locationPermissionStatus(answer: Answer): void
    locationServicesEnabled(answer: Answer<boolean>): void
    enableLocationServices(): void
    requestLocationPermission(answer: Answer): void
    openLocationPermissionSettings(): void
  }
  qrScanner: {
    prepare(answer: (error: unknown, status: ScannerStatus) => void): void
    show(answer: Answer<ScannerStatus>): void
    scan(answer: (error: unknown, text: string) => void): void
    getStatus(answer: Answer<ScannerStatus>): void
    openSettings(): void
    destroy(): void
  }
  push: { grantPermission: Asked; hasPermission: Asked<boolean>; getToken: Asked<string> }
  /** Knows on iOS what the push plugin does not tell there. */
  permissionStatus: { getNotificationPermissionStatus(): Promise<unknown> }
}

interface AppToLaunch {
  uri: string
  packageName?: string
}

interface ScannerStatus {
  authorized: boolean
  denied: boolean
}

declare global {
  var deviceBridge: DeviceBridge | undefined
}
