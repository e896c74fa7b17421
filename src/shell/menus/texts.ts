/**
 * English strings for the user menu and for switching apps; `{firstName}` marks where the greeting
 * takes a name.
 */
export const texts = {
  hello: 'Hello, {firstName}!',
  changePassword: 'Change Password',
  contactSupport: 'Contact Support',
  showTutorial: 'Show Tutorial',
  logOut: 'Log Out',
  srToggleMenu: 'Toggle User Menu',
  switchApps: 'Switch Apps',
  basicConsole: 'Basic Console',
  console: 'Console',
  corvelle: 'Corvelle',
} as const

export const sameInOtherLanguages = [texts.console, texts.corvelle]
