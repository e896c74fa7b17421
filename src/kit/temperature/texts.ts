/**
 * Supplies the wording for the temperature display and its unit switch. Under `units`, each key's
 * `change` text names that same unit as the target.
 */
export const texts = {
  tooltip: "Based on your zone's thermostat. Perception varies by location, sunlight, clothing and activity level.",
  changeUnit: 'click here to change Temperature unit',
  units: {
    F: { name: 'Fahrenheit', change: 'click here to change Temperature unit to Fahrenheit' },
    C: { name: 'Celsius', change: 'click here to change Temperature unit to Celsius' },
  },
} as const

export const sameInOtherLanguages = ['Fahrenheit', 'Celsius']
