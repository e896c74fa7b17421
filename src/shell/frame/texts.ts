export const texts = {
  skipToMain: 'Skip to Main Content',
  skipToNavigation: 'Skip to Navigation',
  skipToSearch: 'Skip to Search',
  navigation: 'Main',
  logOut: 'Log Out',
  loading: 'Loading',
} as const
