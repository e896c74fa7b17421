/**
 * Supplies the titles, explanations and button labels for the location, notification, camera and
 * calendar permission prompts. Every entry has one label for accepting and one for declining,
 * while the notification and calendar entries have a title without further explanation.
 */
export const texts = {
  location: {
    title: 'Use Auto-Location',
    text: 'In order to automatically suggest your location and give you the best experience, we need to know where you are.',
    allow: 'Continue',
    later: 'Exit',
  },
  notifications: {
    title: 'Auralo can send you push notifications about building, desk and room updates',
    allow: 'Turn On Notifications',
    later: 'Maybe Later',
  },
  camera: {
    title: 'Location via Lighting',
    text: 'Auralo wants to improve your location accuracy using a combination of lighting technology and your mobile device front-facing camera',
    allow: 'Allow Access',
    later: 'Maybe Later',
  },
  calendar: {
    title: 'Auralo needs your permission to grant access to an external calendar',
    allow: 'Approve',
    later: 'Close',
  },
} as const
