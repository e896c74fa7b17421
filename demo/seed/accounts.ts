import type { RoomEvent } from '../../src/base/records/bookings'
import type { Id, XY } from '../../src/base/records/common'
import type { WhoamiReply } from '../../src/base/records/session'
import type { Favorite } from '../../src/base/records/stream'

/** A booking that an account starts with. Its time is relative to the server's start, or to the next opening hours. */
export interface FirstBooking {
  id: Id
  /** A desk is booked for the rest of the day, a room for half an hour. */
  placeId: Id
  when: 'this quarter hour' | 'next full hour' | 'next day'
  /** Set if the booking is for a coworker. */
  personId?: Id
  meeting?: Pick<RoomEvent, 'title' | 'meetingLink' | 'attendees'>
  /** Whether the check-in prompt has already been shown. */
  wasPrompted?: boolean
}

/** Made in an office calendar: it has the server's own address, and a link that the room form would not accept. */
const STAND_UP = {
  title: 'Stand-up',
  meetingLink: 'https://meet.birch.test/#/room/ada@birch.test',
  attendees: ['bo@birch.test', 'dana@tidewater.test', 'ada@birch.test', 'scheduler+hq@birch.test'],
}

/** A demo user who can sign in. */
export interface Account {
  name: string
  fullName: string
  /** Describes what the account demonstrates. Shown on the login page and in the console. */
  shows: string
  zoneId?: Id
  at?: XY
  organization?: Id
  /** A kiosk has no session timeout, because it may be idle for hours. */
  isKiosk?: boolean
  bookings?: readonly FirstBooking[]
  favorites?: readonly Omit<Favorite, 'id'>[]
  /** Recent places, newest first. */
  recents?: readonly { zoneId: Id; at: XY }[]
  whoami?: Partial<WhoamiReply>
}

export const accounts: readonly Account[] = [
  {
    name: 'ada',
    fullName: 'Ada Moss',
    shows: 'Everything switched on, bookings, all cards',
    zoneId: 'za-hq-3-5',
    at: { x: 120, y: 1000 },
    bookings: [
      { id: 'r-ada-1', placeId: 'd-hq-3-247', when: 'this quarter hour', wasPrompted: true },
      { id: 'r-ada-2', placeId: 'd-hq-3-247', when: 'next day' },
      { id: 'r-ada-3', placeId: 'd-hq-3-248', when: 'next day', personId: 'u-hq-3-4' },
      { id: 'r-ada-room', placeId: 'zr-hq-3-1', when: 'next full hour', meeting: STAND_UP },
    ],
    favorites: [
      { itemType: 'desk', itemId: 'd-hq-3-247', locationId: 'za-hq-3-12', x: 3754, y: 2176, myDesk: true },
      { itemType: 'location', itemId: 'za-hq-3-5', locationId: 'za-hq-3-5', x: 120, y: 1000, name: 'Quiet corner' },
      { itemType: 'location', itemId: 'za-hq-5-2', locationId: 'za-hq-5-2', x: 1500, y: 380 },
    ],
    recents: [
      { zoneId: 'za-hq-3-5', at: { x: 120, y: 1000 } },
      { zoneId: 'zr-hq-3-1', at: { x: 180, y: 1020 } },
      { zoneId: 'za-hq-5-2', at: { x: 1500, y: 380 } },
      { zoneId: 'za-works-2-3', at: { x: 500, y: 1200 } },
    ],
    whoami: { has_console_access: ['hq'], has_basic_console_access: ['hq'], has_corvelle_access: true },
  },
  {
    name: 'bo',
    fullName: 'Bo Reed',
    shows: 'Hosted search, °F, Work.com; a check-in',
    zoneId: 'za-hq-5-5',
    at: { x: 500, y: 1200 },
    bookings: [
      { id: 'r-bo-1', placeId: 'd-hq-5-247', when: 'this quarter hour' },
      { id: 'r-bo-2', placeId: 'd-hq-5-248', when: 'next day', personId: 'u-hq-5-4' },
    ],
    whoami: {
      temperature_unit: 'F',
      concierge_mailto: 'help@birch.test',
      on_prem_search: false,
      algolia_app_id: 'BIRCHDEMO',
      algolia_token: 'birch-search-only',
      algolia_master_index: 'birch',
      enable_tracking: true,
      tracking_id: 'birch-demo',
    },
  },
  {
    name: 'cleo',
    fullName: 'Cleo Dale',
    shows: 'First sign-in: no building yet, every hint',
    whoami: { properties: {}, has_usable_password: false },
  },
  {
    name: 'dan',
    fullName: 'Dan Holt',
    shows: 'Birch Works without live data; its lift is broken',
    zoneId: 'za-works-2-3',
    at: { x: 500, y: 1200 },
    whoami: { disable_websockets: true },
  },
  {
    name: 'eve',
    fullName: 'Eve Lund',
    shows: 'Few rights: no rooms, desks or map; a survey',
    zoneId: 'zl-hq-3-5',
    at: { x: 500, y: 1660 },
    whoami: { workspace_shared: false },
  },
  {
    name: 'fay',
    fullName: 'Fay Marsh',
    shows: 'San Francisco, the only building of its company',
    zoneId: 'za-bay-10-3',
    at: { x: 500, y: 1200 },
    organization: 'org-harbor',
  },
  { name: 'gus', fullName: 'Gus Penn', shows: 'No building at all' },
  {
    name: 'hal',
    fullName: 'Hal Birk',
    shows: 'In a room at Birch Works: the work request page',
    zoneId: 'zr-works-2-1',
    at: { x: 180, y: 1020 },
  },
  {
    name: 'kiosk',
    fullName: 'Lobby Screen',
    shows: 'The lobby screen',
    zoneId: 'za-hq-1-11',
    at: { x: 2000, y: 2200 },
    isKiosk: true,
  },
  {
    name: 'tower',
    fullName: 'Tower Screen',
    shows: 'A lobby screen in portrait, in Birch Tower',
    zoneId: 'za-tower-1-12',
    at: { x: 2000, y: 4500 },
    organization: 'org-tower',
    isKiosk: true,
  },
]

export const emailOf = ({ name }: Account) => `${name}@birch.test`
export const passwordOf = ({ name }: Account) => `${name}-demo`

/** Builds the `/whoami` response for an account. */
export function whoamiOf(account: Account): WhoamiReply {
  const [first = '', ...rest] = account.fullName.split(' ')
  return {
    email: emailOf(account),
    name: account.fullName,
    first_name: first,
    last_name: rest.join(' '),
    encrypted_user_id: `u-${account.name}`,
    email_suffix: 'birch.test',
    organization_id: account.organization ?? 'org-birch',
    properties: {
      saw_map_menu_intro: true,
      saw_map_refresh_intro_jan_2018: true,
      saw_set_my_desk_intro_oct_2019: true,
      saw_coworkers_modal_2019: true,
    },
    temperature_unit: 'C',
    workspace_shared: true,
    first_authenticated: '2018-05-02T08:00:00Z',
    ...(account.isKiosk ? {} : { session_timeout: 3600 }),
    location_data_timeout: 10000,
    disable_websockets: false,
    on_prem_search: true,
    package_name: 'birch-server',
    version: '1.0',
    enable_tracking: false,
    tracking_id: '',
    has_usable_password: true,
    has_corvelle_access: false,
    concierge_mailto: '',
    has_console_access: [],
    has_basic_console_access: [],
    is_console_accessible_customer_role: false,
    // A copy, since the server changes the user's properties and a reset must restore them.
    ...structuredClone(account.whoami),
  }
}
