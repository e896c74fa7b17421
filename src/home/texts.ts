/**
 * Literal-typed English strings for the greeting's workspace link and for temperature units.
 */
export const texts = {
  setWorkspace: 'Set My Workspace',
  myWorkspace: 'My Workspace',
  degreesCelsius: 'degrees Celsius',
  degreesFahrenheit: 'degrees Fahrenheit',
} as const
