/**
 * English startup messages for the user; `{host}` marks where a server's host goes.
 */
export const texts = {
  logOut: 'Log out of Auralo?',
  signInTo: 'Sign in to {host}?',
  unsupported: 'This version of Auralo is no longer supported.',
  upgrade: 'Upgrade',
  invalidServer: 'Your managed device is cofigured with an invalid Auralo serverURL',
} as const
