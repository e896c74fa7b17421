/**
 * Holds the wording of the startup error screens as literal, read-only strings. `useFatalError`
 * copies the incompatible-app and OS version entries into its error without filling in
 * `{version}`: the number travels beside the lines, so the placeholder must keep that name.
 */
export const texts = {
  connectivity: {
    title: 'Connectivity Error',
    confirm: 'Please confirm your mobile or WiFi connectivity and try again.',
    network: 'Some buildings may require your device to be connected to your corporate internal network.',
    support: 'If the error persists, contact Support in the menu.',
    tryAgain: 'Try Again',
    logOutOf: 'log out of',
  },
  nonCompatible: {
    title: 'Security Error',
    cause: 'It seems that your App is not compatible.',
    remedy: 'Please download Auralo app from Play Store and Try again',
  },
  osVersion: {
    title: 'Security Alert',
    cause: 'Your device OS version does not support Auralo.',
    remedy: 'Please update to the latest OS and try again.',
    minimum: 'Minimum OS version required: {version}',
  },
  exitApp: 'Exit App',
  picture: 'Your device is unable to connect to Auralo.',
} as const
