/*
 * Provides three read-only cards with fixed texts: posts by colleagues, house news and a table of
 * events. Posts and news store just a local time of day, which `lastTime` turns into a real moment
 * at each read, so they stay recent and are not dated in the future. The events carry their
 * weekday as plain text and do not depend on the clock. Entries are sent in array order, without
 * sorting by date.
 */
import type { Ms } from '../../src/base/records/common'
import { addDays, dayAt, momentAt } from '../seed/days'
import { timeZoneOf, type CardSource, type Viewer } from './card'

/** The most recent moment at which the building's local time was `time`, such as "08:10". */
function lastTime(viewer: Viewer, time: string): Ms {
  const timeZone = timeZoneOf(viewer)
  const now = viewer.world.clock.now()
  const today = momentAt(timeZone, dayAt(timeZone, now), time)
  // A time that is still to come today is taken from yesterday. At 09:00 local time, "08:10" and
  // "09:00" belong to today and "17:20" to yesterday. Stepping back by one calendar date, not by
  // 24 hours, keeps the local time right when the clocks change in between.
  return today <= now ? today : momentAt(timeZone, addDays(dayAt(timeZone, now), -1), time)
}

/**
 * A text may be empty or contain HTML tags, and is sent as it stands. `hasAttachment` may be left
 * out and then counts as false.
 */
const POSTS = [
  {
    at: '09:40',
    userName: 'Rosa Fink',
    face: 1,
    text: 'The new coffee on floor 3 is from <b>Elm Street Roasters</b>. Tell me what you think, I ordered only ten kilos.',
  },
  { at: '08:55', userName: 'Emil Horn', face: 2, text: '' },
  { at: '08:10', userName: 'Tara Berg', face: 4, text: '', hasAttachment: true },
  {
    at: '07:30',
    userName: 'Ben Graf',
    face: 3,
    text: 'Lost: one green scarf, somewhere between the bike room and Oak. It was knitted by my grandmother.',
  },
  { at: '17:20', userName: 'Udo Lang', face: 5, text: 'Choir practice moves to Wednesday. <i>Basses wanted!</i>' },
]

export const feed: CardSource = {
  id: 'card-feed',
  // The number in `conversationUrl` is the position in `POSTS` plus one, so inserting a post
  // renumbers those after it.
  read: viewer => ({
    id: 'card-feed',
    name: 'Feed',
    order: 6.1,
    kind: 'YAMMER',
    refresh_time: 300,
    content: {
      title: 'What colleagues say',
      subtitle: 'Birch House',
      posts: POSTS.map(({ at, userName, face, text, hasAttachment = false }, i) => ({
        text,
        hasAttachment,
        datetime: new Date(lastTime(viewer, at)).toISOString(),
        userName,
        userIconUrl: `${viewer.origin}/media/person-${face}.svg`,
        conversationUrl: `https://example.org/feed/${i + 1}`,
      })),
      button: { url: 'https://example.org/feed' },
    },
  }),
}

/**
 * The columns are time, initials, header and text. `as const` makes each row a tuple, which
 * `reports` takes apart by position, so a change of column order must be made in both places.
 */
const REPORTS = [
  [
    '08:45',
    'AM',
    'Our roof now makes half of our power',
    '412 panels went live this morning. The lobby screen shows what they yield.',
  ],
  [
    '07:50',
    'DF',
    'Welcome, Birch Works!',
    'Forty new colleagues moved in over the weekend. Cake is in the kitchen of floor 2.',
  ],
  ['16:10', 'KP', 'Lift B gets new cables', 'It rests today and runs again tomorrow, quieter than before.'],
  ['15:00', 'NW', 'The library lends tools', 'Drills, ladders and a sewing machine, for a week each.'],
] as const

export const reports: CardSource = {
  id: 'card-posts',
  // The feed card sends its dates as ISO text, but this card sends seconds, hence the division of
  // the milliseconds by 1000. `relative_url` runs from "12" for the first row to "15" for the
  // fourth.
  read: viewer => ({
    id: 'card-posts',
    name: 'Posts',
    order: 6.2,
    kind: 'PELLAMY',
    refresh_time: 300,
    content: {
      title: 'Birch news',
      subtitle: 'From the people who run the house',
      records: REPORTS.map(([at, author_initials, header, short_text], i) => ({
        author_initials,
        header,
        short_text,
        creation_date: { seconds: lastTime(viewer, at) / 1000 },
        relative_url: String(12 + i),
      })),
      button: { url: 'https://example.org/news/' },
    },
  }),
}

/**
 * A row without a description still needs an empty string in second place, as for the board games;
 * otherwise time and place would move one column to the left.
 */
const EVENTS = [
  ['Yoga', 'Bring a mat', 'Mon 17:00', 'Pavilion'],
  ['Ask the architect', 'How the park was planned', 'Tue 12:30', 'Fig 3'],
  ['Bike repair', 'Free check of brakes and lights', 'Wed 8:00', 'Courtyard'],
  ['Choir', 'Basses wanted', 'Wed 17:30', 'Veranstaltungssaal'],
  ['Soup on the roof', 'Three soups, one band', 'Thu 17:00', 'Roof garden'],
  ['Board games', '', 'Thu 18:00', 'Library 2'],
  ['First aid', 'Refresher, two hours', 'Fri 9:00', 'Ivy 1'],
] as const

export const events: CardSource = {
  id: 'card-events',
  read: ({ origin }) => ({
    id: 'card-events',
    name: 'Events',
    order: 4.2,
    kind: 'TABLE_GENERIC',
    content: {
      title: 'This week in the park',
      text: 'Everybody is welcome',
      logoURL: `${origin}/media/calendar.svg`,
      noHeader: false,
      column1Name: 'What',
      column2Name: 'When',
      column3Name: 'Where',
      entries: EVENTS.map(([column1, column1Description, column2, column3]) => ({
        column1,
        column1Description,
        column2,
        column3,
      })),
    },
  }),
}
