export const texts = {
  setWorkspace: 'Set My Workspace',
  myWorkspace: 'My Workspace',
  degreesCelsius: 'degrees Celsius',
  degreesFahrenheit: 'degrees Fahrenheit',
  htmlCard: 'Html Card',
  cardFailed: 'This card cannot be shown right now.',
} as const
