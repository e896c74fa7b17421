export const texts = {
  noPath: 'Sorry, no path could be found between the locations',
} as const
