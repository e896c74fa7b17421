/**
 * Holds the English texts for zone announcements, air statuses and minute counts. The announcement
 * headings are also compared with headlines from the server: a warning headed 'Buddy Mode' gets
 * the lines from here, so rewording that heading alone would stop the match. The air entries are
 * spread into `AirStatus` objects, which is why their properties must stay `name`, `text` and the
 * optional `title`. `as const` keeps each string as a literal type.
 */
export const texts = {
  ok: 'OK',
  close: 'Close',
  minute: 'minute',
  minutes: 'minutes',
  passive: {
    heading: 'Passive Heating Zone',
    line1: 'The existing mechanical hardware in your zone cannot deliver warm air.',
    line2:
      'Auralo will temporarily reduce airflow to warm the space. Where available, radiant heating will be activated.',
  },
  buddy: {
    heading: 'Buddy Mode',
    line1:
      'Buddy Mode helps build consensus in a populated zone. Auralo will provide immediate comfort if a request is validated by a second person in the zone within 20 minutes.',
    line2: ' If you are currently the only person in this zone, please get in touch with us.',
  },
  buildingOff: {
    heading: 'Your Building is Currently Off',
    line1:
      "It's outside the operating hours for your building. Any request you make will help Auralo learn to optimize your heating and cooling in the future, but no immediate action can be taken at this time.",
  },
  ventilation: {
    name: 'Ventilation',
    text: "Fresh, outside air is being delivered to your zone. You may find this air a little cool because it is first conditioned by your building's mechanical system.",
  },
  cooling: {
    name: 'Cooling',
    text: 'Cool air is being delivered to your zone.\n\nIn many zones, requesting Cool My Space delivers the maximum amount of air possible.\n\nStill need the space to be cooler? Get in touch with Auralo Support. We may be able to adjust a few settings to help you feel more auralo.',
  },
  nonCooling: {
    name: 'Non-Cooling',
    text: 'Your zone is not equipped to deliver warm air.\n\nAuralo has temporarily reduced airflow allowing the space to warm.',
  },
  heating: {
    name: 'Heating',
    text: 'Warm air is being delivered to your zone.\n\nStill need the space to be warmer? Get in touch with Auralo Support. We may be able to adjust a few settings to help you feel more auralo.',
  },
  off: {
    name: 'Off',
    title: 'Building Off',
    text: 'It’s outside the operating hours for your zone as defined by your building’s management. Any request you make will help Auralo learn to optimize your heating and cooling in the future, but no immediate action can be taken at this time.',
  },
} as const

/**
 * Contains the strings themselves, not their keys: 'OK', 'minute', 'minutes' and 'Ventilation'.
 * They are read from `texts`, so a rewording above carries over to this list.
 */
export const sameInOtherLanguages = [texts.ok, texts.minute, texts.minutes, texts.ventilation.name]
