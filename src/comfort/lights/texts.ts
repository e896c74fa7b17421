/**
 * Holds the wording for the light and shade controls, their messages and the past-activity
 * entries. `as const` makes the strings literal types and the properties read-only for the
 * compiler, but nothing is frozen at run time. Keys are case-sensitive, so `on` and `On` in
 * `levels` are two separate entries that differ only in their capital. The sentences in `changed`
 * mix placeholders such as `{ level }` with HTML, so code that shows them has to fill in the
 * former and render the latter. In each pair, the duration variant only adds " for { duration }"
 * before the full stop, so the two should be edited together.
 */
export const texts = {
  closeModal: 'close modal',
  afterHoursInfoTitle: 'After Hours Lights',
  afterHoursInfoDescription:
    'You can turn your lights on or off (and change light levels in some zones) at the end of operating hours each day.',
  heading: 'Lighting',
  updating: 'Updating Lighting',
  selectLevel: 'Select Lighting Level',
  /** The level names that most buildings use. */
  levels: {
    on: 'on',
    off: 'off',
    On: 'On',
    Off: 'Off',
    meeting: 'Meeting',
    examination: 'Examination',
    high: 'high',
    highest: 'highest',
    low: 'low',
    lowest: 'lowest',
    medium: 'medium',
  },
  lightReceived: 'Your lighting request has been received.',
  failToastTitle: 'Oh no!',
  failToastDescription: 'Your request encountered an error. Please try again or contact support.',

  scenes: 'Scenes',
  updatingScene: 'Updating Scene',

  shades: 'Shades',
  updatingShade: 'Updating Shade',
  LONG_UP: 'long up',
  SHORT_UP: 'short up',
  SHORT_DOWN: 'short down',
  LONG_DOWN: 'long down',
  shadeReceived: 'Your shade request has been received.',
  weatherAlarm: 'Shades feature is currently unavailable in this location.',

  testDescription: 'Are you in the right area?',
  test: 'Test',
  notAvailable: {
    light: 'Light controls not available in this location',
    shade: 'Shade controls not available in this location',
  },

  activity: 'Activity',
  pastActivity: 'Past Activity',
  /** One sentence each for today, yesterday and earlier days, without and with a duration. */
  changed: {
    atDefault:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> at { time }.',
    atDuration:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> at { time } for { duration }.',
    yesterdayDefault:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> yesterday.',
    yesterdayDuration:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> yesterday for { duration }.',
    onDefault:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> on { time }.',
    onDuration:
      '{ userName } changed the lights to <br/><span class="past-activity__level-text">{ level }</span> on { time } for { duration }.',
  },
  hour: 'hour',
  hours: 'hours',
} as const
