/**
 * Texts of the learning view, with values filled in at the names in braces. The keys of `request`
 * are the vote kinds, and `plot.requests` uses the same three names as placeholders, so both must
 * match the data. A kind names what the user felt, the text what they asked for: `toocold` is a
 * warm request.
 */
export const texts = {
  temperatureLearningHeader: 'Auralo Learning',
  temperatureLearningDescription: 'Auralo learns your preferences based on the temperature when you make a request.',
  temperatureLearningHelpAuralo: 'Make more requests to help Auralo learn what you like!',
  pastActivity: 'Past Activity',
  temperatureLearningChartPlotHeader: 'Zone Schedule & Request History',
  temperatureLearningDefaultsMessage:
    'The schedule has been set to maximize energy savings. Make more requests to help Auralo learn your preferences.',
  personalPreference: 'Personal Preference',
  zoneConsensus: 'Zone Consensus',
  noPrediction: 'No Current Prediction',
  range: 'From {low} to {high}',
  legend: {
    settings: 'Auralo Learned Settings',
    temperature: 'Current Temperature',
    closed: 'Non-Operation Hours',
  },
  plot: {
    settings: 'Through the working day Auralo keeps this zone between {low} and {high}.',
    temperature: 'It is {temperature} now.',
    requests: 'Recent requests: {toocold} to warm, {toohot} to cool, {none} auralo.',
  },
  request: { toocold: 'warm request', none: 'auralo request', toohot: 'cool request' },
  close: 'Close',
} as const
