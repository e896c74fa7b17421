import type { Phone } from '../../base/phone'

/** The web page has no phone behind it: what a browser can do it does, the rest is harmless. */
export const browserPhone: Phone = {
  isMobileApp: false,
  ready: new Promise(() => {}),
  device: { uuid: '', platform: '', version: '' },
  managedConfiguration: () => Promise.resolve({}),
  alert: message => Promise.resolve(window.alert(message)),
  confirm: message => Promise.resolve(window.confirm(message)),
  exitApp: () => window.close(),
  openInSystemBrowser: url => void window.open(url, '_blank', 'noopener'),
  cookie: () => Promise.reject(new Error('the page reads its own cookies')),
  clearCookies: () => Promise.resolve(),
  clearCache: () => Promise.resolve(),
  setPrivacyScreen: () => {},
  lockOrientation: () => {},
  onBackButton: () => {},
  onResume: () => {},
}
