/**
 * English strings for the page frame; `nav-tabs.ts` takes two tab labels and the tooltips of
 * disabled tabs from here, and translates the labels with `t`.
 */
export const texts = {
  skipToMain: 'Skip to Main Content',
  skipToNavigation: 'Skip to Navigation',
  skipToSearch: 'Skip to Search',
  navigation: 'Main',
  loading: 'Loading',
  back: 'Back',
  search: 'Search',
  scan: 'Scan QR Code',

  maps: 'Maps',
  desks: 'Desks',
  noTemperature: 'Temperature Controls are not available in this location.',
  noLighting: 'Light and Shade Controls are not available in this location.',
  noWorkRequest: 'Work Requests are not available in this location.',
} as const
