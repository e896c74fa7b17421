export const texts = {
  notLoaded: 'This could not be loaded.',
  tryAgain: 'Try Again',
  loadingBuilding: 'Loading building data',
} as const
