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
  /** The value of a server's cookie, which the page itself cannot read. */
  cookie(server: string, name: string): Promise<string>
  clearCookies(): Promise<void>
  clearCache(): Promise<void>
  setPrivacyScreen(on: boolean): void
  /** Null lets the screen turn freely. */
  lockOrientation(orientation: 'portrait' | null): void
  /** Hears the device's back button; without a hearer it does what the system does. */
  onBackButton(pressed: () => void): void
  /** Hears the app coming back from the background. */
  onResume(resumed: () => void): void
}

let installed: Phone | undefined

export function installPhone(phone: Phone) {
  installed = phone
}

export function usePhone(): Phone {
  if (!installed) throw new Error('the phone is not installed yet')
  return installed
}
