/**
 * Wording of the workspace prompt; `instructions` contains an HTML line break.
 */
export const texts = {
  title: 'Set My Workspace',
  instructions: 'Where do you spend the most time working?<br> Tap anywhere on the map and set as your Workspace.',
  gotIt: 'Got it!',
} as const
