/*
 * Exercises the demo server's HTTP routes and data stream, and compares the replies with the app's
 * own TypeScript types. Tables pair each request with the type its reply should have. The main
 * test sends them in order, collects the JSON replies and hands them to `findTypeErrors` together
 * at the end. The session test reuses the `requests` table with one credential spoiled at a time.
 * The remaining tests cover rejected ids and bodies, and one change that must show up in a later
 * search.
 */
import { beforeEach, expect, test } from 'vitest'
import type { DataType } from '../src/base/records/stream'
import { openSocket } from './stream/test-socket'
import { form, json, multipart, openDemo, type RequestOptions } from './test-client'
import { findTypeErrors, type Reply } from './test-types'

/**
 * One demo instance serves all tests here. The reset before each test sets the clock, which the
 * booking times below depend on.
 */
const { url, control, send } = await openDemo()
// A Monday morning in Berlin, five past nine.
beforeEach(() => control.reset({ now: '2026-12-21T08:05:00Z' }))

/**
 * The request is a method and an address separated by a space. The type takes one of three forms:
 * a MIME type, a TypeScript type written as source text, or "unknown". `sent` holds the body and
 * headers, if there are any.
 */
type Request = [request: string, type: string, sent?: RequestOptions]

/**
 * The same full object is posted to both preference addresses, including the one that ends in
 * selectedNeighborhood.
 */
const PREFERENCES = {
  weeklyPreference: [0],
  workspaceShared: true,
  ehsResponder: false,
  firstAidAssistant: false,
  selectedNeighborhood: {},
}
/**
 * These constants are pieces of TypeScript source, not values. A prefix such as `search.` or
 * `places.` has to be one that `findTypeErrors` can resolve, and a misspelt name surfaces only
 * when the test runs.
 */
const HITS = '{ results: search.SearchHit[] }'
const BUILDINGS = '{ buildings: places.LocationBuilding[]; visible_modes: string[] }'
const SHARE = '{ availability: { available: number; total: number } }'
const FROM = 'from_floor_id=fhq5&from_x=620&from_y=90'
/**
 * Carries the search key in its body as well, and the two have to match `KEY`. Where the query is
 * used, its headers are merged with `KEY`, because a plain `headers: KEY` would drop the ones that
 * `json` set.
 */
const QUERY = json({ params: 'query=ana&facets=category', apiKey: 'birch-search-only' })
const KEY = { 'x-algolia-application-id': 'BIRCHDEMO', 'x-algolia-api-key': 'birch-search-only' }

/** Requests that need no session. */
const open: Request[] = [
  ['GET /serverURLBugTracking', 'unknown'],
  [
    'POST /1/indexes/birch/query',
    '{ hits: search.IndexRecord[]; facets: object }',
    { ...QUERY, headers: { ...QUERY.headers, ...KEY } },
  ],
  ['GET /1/indexes/birch/o-d-hq-5-17', 'search.IndexRecord', { headers: KEY }],
  ['GET /get_auralo_qr_code/', 'image/svg+xml'],
  ['GET /media/b-hq.svg', 'image/svg+xml'],
  ['GET /terms.pdf', 'application/pdf'],
]

/**
 * Requests that need a session. `type` is the response's TypeScript type or MIME type; "unknown" means that the app
 * ignores the body.
 */
const requests: Request[] = [
  ['GET /whoami?1797840300000', 'session.WhoamiReply'],
  ['POST /whoami/', 'unknown', multipart({ temperature_unit: 'C' })],
  ['POST /user_properties/', 'unknown', json({ saw_map_menu_intro: true })],
  ['GET /getAuthLink', 'string'],

  ['GET /whereami/', 'places.WhereamiReply'],
  ['GET /current_features/', 'features.CurrentFeatures'],
  ['GET /building/b-hq/', 'places.BuildingRecord'],
  ['POST /building/b-hq/', 'unknown'],
  ['GET /location_data/', BUILDINGS],
  ['GET /location_data/?campus=b-park', BUILDINGS],
  ['GET /location_data/b-hq/', '{ building: places.LocationBuilding; visible_modes: string[] }'],
  ['GET /campus/b-park/buildings/', '{ campus: { buildings: places.BuildingRecord[] } }'],
  ['GET /building/hq/zone/id:za-hq-5-5/?fields=shape', '{ location: { shape: common.Polygon } }'],
  ['POST /building/hq/zone/id:za-hq-5-5/', 'comfort.StatusReply', json({ coord_x: 500, coord_y: 1200 })],
  ['GET /building/hq/floor/5/temperatures/', 'Record<common.Id, number>'],
  ['GET /floor/fhq5/building/', '{ buildingId: common.Id }'],
  ['GET /v1/qrcode/d-hq-5-17', '{ floorId: common.Id; coords: common.XY }'],

  ['GET /building/_current/', 'comfort.StatusReply'],
  ['POST /building/hq/complain/id:za-hq-5-5/toohot/?coord_x=500&coord_y=1200', 'comfort.StatusReply'],
  ['POST /building/hq/cancel/id:za-hq-5-5/', 'comfort.StatusReply'],
  ['GET /building/hq/temp_prefs/id:za-hq-5-5/?user=1', 'comfort.TempPrefs'],
  ['GET /v1/lights/zl-hq-5-1', 'comfort.LightState'],
  ['POST /v1/lights/zl-hq-5-1/set_light_level', 'unknown', json({ duration: 60, state_id: 100 })],
  ['POST /v1/lights/zl-hq-5-1/set_scene', 'unknown', json({ duration: 60, state_id: 1 })],
  ['POST /v1/lights/zl-hq-5-1/send_shade_command', 'unknown', json({ command: 'LONG_UP' })],
  ['POST /v1/lights/zl-hq-5-1/test', 'unknown', json({})],

  ['GET /manage/building/hq/img/5/inverted/0_0_0.png', 'image/svg+xml'],
  ['GET /v1/amenities/a-hq-5-1', 'map.AmenityReply'],
  [`GET /v1/directions/path?${FROM}&to_floor_id=fworks1&to_x=620&to_y=90&accessibility=0`, 'map.Route'],
  [`GET /v1/directions/exit?${FROM}`, 'map.Route'],
  ['GET /building/hq/floor/5/neighborhoods/', 'map.Neighborhood[]'],
  ['GET /neighborhood/availability/?neighborhood=n-hq-5-1', `{ rooms: ${SHARE}; desks: ${SHARE} }`],

  ['GET /users/u-bo/preferences/', 'people.Preferences'],
  ['POST /users/u-bo/preferences/', 'unknown', json(PREFERENCES)],
  ['POST /users/u-bo/preferences/selectedNeighborhood', 'unknown', json(PREFERENCES)],
  ['GET /users/u-ada/workspace-shared/', '{ workspaceShared: boolean }'],
  ['GET /organization/my/users/?search_text=an&all_users=1', 'people.UserLookup'],
  ['GET /desk/d-hq-5-1/users/?search_text=an', 'people.UserLookup'],
  ['POST /firebase/update/user/device/', 'unknown', json({ platform: 'ios', token: 'a1' })],
  ['GET /api/v1/notifications/global/', 'people.NoticeList'],
  ['GET /api/v1/notifications/location?portfolio_id=&building_id=b-hq&floor_id=null&location_id=', 'people.NoticeList'],
  ['POST /api/v1/notifications/mark_read', 'unknown', json({ notification_ids: ['nt-1'] })],

  ['GET /v1/search?combineResults=true&query=oak', HITS],
  ['GET /v1/search/desks?combineResults=true&obfuscated_id=d-hq-5-17', HITS],
  ...'buildings floors locations rooms amenities users neighborhoods'
    .split(' ')
    .map((group): Request => [`GET /v1/search/${group}?combineResults=true&query=b`, HITS]),

  ['GET /bookable_zones/list/b-hq/', 'bookings.ZoneList'],
  [
    'POST /bookable_zones/reserve/bz-1/',
    'Record<`${"start" | "end"}_time`, common.Iso>',
    multipart({ date: '2026-12-23' }),
  ],
  ['POST /bookable_zones/cancel/', 'unknown', multipart({ reservation_id: 'r-z1' })],
  ['GET /calendar/delegate_token/zr-hq-5-1', 'bookings.CalendarAccess'],
  ['GET /calendar/mymeetings_delegate_token/cal-1', 'bookings.CalendarAccess'],

  ['GET /v1/me/cards/', 'cards.HomeCard[]'],
  ['GET /v1/cards?ids_only=true', '{ cards: { id: common.Id | number; endpoint: string; template_kind: string }[] }'],
  ...'bus trains events menu park lockers lift feed posts work office meetings ask'
    .split(' ')
    .map((name): Request => [`GET /v1/cards/card-${name}`, 'cards.HomeCard']),
  ['GET /v1/cards/1042', 'cards.HomeCard'],
  ['PATCH /v1/cards/card-bus', 'cards.HomeCard', json({ updateInput: { customStation: 'st-2' } })],
  ['GET /building/b-hq/weather/', '{ current: { icon: string; temp: number } }'],

  ['POST /work_order/', '{ success: true }', json({ tags: ['leak'], comment: '', isAnonymous: false, deskId: null })],
  ['GET /work_request_data/hq/any', 'Record<string, Record<string, Record<string, Record<string, string>>>>'],
  ['GET /user_list/hq/any', '{ user_list: { name: string; email: string }[] }'],

  ['GET /workdotcom/v1/proxy/employee', 'workdotcom.Employee'],
  ['GET /workdotcom/v1/proxy/shifts', '{ data: workdotcom.ShiftPlan[] }'],
  [
    'PATCH /workdotcom/v1/proxy/shifts/wp-london',
    'unknown',
    json([{ recordId: 'sh-1', updateAcceptanceStatus: 'Rejected' }]),
  ],
  [
    'POST /workdotcom/v1/proxy/shifts/wp-london/search',
    '{ data: workdotcom.ShiftOffer[] }',
    json({ startDateTime: '2026-12-28T09:00:00+00:00' }),
  ],
  ['GET /workdotcom/v1/proxy/availability', '{ data: workdotcom.AvailabilityRequest[] }'],
  [
    'PATCH /workdotcom/v1/proxy/availability/wp-team',
    'unknown',
    json([{ recordId: 'av-team-1', acceptanceStatus: 'Accepted' }]),
  ],
  ['GET /workdotcom/v1/userinfo', '{ name: string }'],
  ['GET /workdotcom/v1/thumbnail', 'image/svg+xml'],
  ['POST /workdotcom/v1/logout', 'unknown'],

  ['POST /comment/', '{ success: true }', form({ comment: 'Nice' })],
  ['POST /invite/', 'unknown', form({ message: 'Come', email_addresses: 'a@x.io,b@x.io' })],
  ['POST /survey_response/', 'unknown', multipart({ type: 'satisfaction', satisfaction: 5, other_text: '' })],
  ['POST /survey_dismiss/', 'unknown', multipart({ type: 'validation' })],
  ...['password/change/', 'console/?bldg=hq', 'console/room/config/?bldg=hq', 'basicconsole', 'corvelle'].map(
    (page): Request => [`GET /${page}`, 'text/html'],
  ),
]

/**
 * Left open on purpose: each use appends the element type and the closing brace, as in
 * `${PLACES}RoomDetails[] }`, which becomes { hashableMap: object; entries: bookings.RoomDetails[]
 * }.
 */
const PLACES = '{ hashableMap: object; entries: bookings.'
/**
 * Converts a Berlin wall-clock time on the test's day to Unix seconds. Date.parse returns
 * milliseconds, hence the division. The offset is written out, so the result doesn't depend on the
 * machine's time zone: at('13:00') is noon UTC, 1797854400.
 */
const at = (time: string) => Date.parse(`2026-12-21T${time}:00+01:00`) / 1000
/**
 * Lies a few hours after the clock's 09:05, so the booking is still ahead when it is made. The
 * later update spreads this object and then sets `endDate` again. That order matters, because the
 * last key wins and extends the booking from 17:00 to 18:00.
 */
const afternoon = { startDate: at('13:00'), endDate: at('17:00'), organized_for: null, organizer: null }
/**
 * Created, renamed and deleted by three successive favorites messages, so they have to keep their
 * order.
 */
const corner = { itemType: 'location', itemId: 'za-hq-5-1', locationId: 'za-hq-5-1', x: 90, y: 90 }
/**
 * Room bookings take ISO strings, whereas desk bookings above take Unix seconds. The same object
 * is used to reserve and then to update, with only the title replaced. The update and cancel
 * messages refer to the booking as r-new-2, so they must follow the reserve message in the table.
 */
const talk = {
  locationId: 'zr-hq-5-12',
  startDate: '2026-12-24T17:00:00Z',
  endDate: '2026-12-24T18:00:00Z',
  title: 'Talk',
  meetingLink: null,
  attendees: [],
  isOnline: false,
}

/** Data stream requests with the TypeScript type of each response. */
const messages: [DataType, actionStr: string, requestMap: object, type: string][] = [
  ['favorites', 'retrieve', { subscribe: true }, '{ entries: stream.Favorite[] }'],
  ['favorites', 'create', { entries: [corner] }, 'unknown'],
  ['favorites', 'update', { entries: [{ ...corner, name: 'Corner' }] }, 'unknown'],
  ['favorites', 'delete', { entries: [corner] }, 'unknown'],
  ['recent_locations', 'retrieve', { subscribe: true }, '{ entries: stream.Recent[] }'],
  ['recent_locations', 'retrieve', { campus_id: 'b-park' }, '{ hashableMap: object; entries: stream.Recent[] }'],
  ['check_ins', 'retrieve', { subscribe: true }, '{ desk: stream.DeskCheckIn[] }'],
  ['check_ins', 'no_action', { id: 'ci-bo-1' }, 'unknown'],
  ['check_ins', 'confirm', { id: 'ci-bo-1' }, 'unknown'],
  ['desk', 'retrieve', { floorId: 'fhq5', subscribe: true }, `${PLACES}DeskDetails[] }`],
  ['desk', 'retrieve', { floorId: 'fhq5', deskId: 'd-hq-5-17', subscribe: true }, `${PLACES}DeskDetails[] }`],
  ['desk', 'retrieve', { floorId: 'fhq5', start_date: at('09:00'), end_date: at('18:00') }, `${PLACES}DeskDetails[] }`],
  ['desk', 'cancel', { deskId: 'd-hq-5-247', multipleReservationIds: ['r-bo-1'] }, 'unknown'],
  [
    'desk',
    'reserve',
    { desk_id: 'd-hq-5-248', book: [afternoon] },
    '{ reservations: { start: number; end: number }[] }',
  ],
  ['desk', 'update', { deskId: 'd-hq-5-248', reservationId: 'r-new-1', ...afternoon, endDate: at('18:00') }, 'unknown'],
  ['room', 'retrieve', { floorId: 'fhq5', subscribe: true }, `${PLACES}RoomDetails[] }`],
  ['room', 'reserve', talk, 'unknown'],
  ['room', 'update', { ...talk, title: 'Long talk', reservationId: 'r-new-2', previousViewingEvent: {} }, 'unknown'],
  [
    'user_reservations',
    'retrieve',
    { subscribe: true },
    '{ desk: bookings.DeskReservation[]; room: bookings.RoomReservation[] }',
  ],
  ['room', 'cancel', { reservationId: 'r-new-2' }, 'unknown'],
  ['room', 'unsubscribe', { floorId: 'fhq5', subscribe: true }, 'unknown'],
]

// Everything is sent as one user and awaited one at a time, because some entries act on data that
// earlier ones created. Running them in parallel would break pairs such as reserve and update. The
// long timeout covers the whole sequence.
test('every request succeeds with a response that matches its declared type', async () => {
  // Holds only replies that need a type check. MIME replies are settled inside the loop, and
  // "unknown" HTTP bodies are skipped.
  const replies: Reply[] = []
  for (const [request, type, sent] of [...open, ...requests]) {
    const { status, headers, text } = await send('bo', request, sent)
    // The request is compared along with the status just so that a failure shows which table entry
    // caused it. An ignored body may come with 200 or 204, but a declared type requires 200.
    expect([request, status]).toEqual([request, type === 'unknown' ? expect.toBeOneOf([200, 204]) : 200])
    // A word followed directly by a slash marks a MIME type: "image/svg+xml" matches, while
    // "places.WhereamiReply", "string" and "{ building: ... }" don't. The header only has to
    // contain the type, which leaves room for a charset after it.
    if (/^\w+\//.test(type))
      expect([request, headers['content-type']]).toEqual([request, expect.stringContaining(type)])
    else if (type !== 'unknown') replies.push({ name: request, type, json: text })
  }
  // The stream is opened for the same user as the HTTP requests, once they have all been answered.
  const socket = await openSocket(url, control.session('bo'))
  for (const [dataType, actionStr, requestMap, type] of messages) {
    const reply = await socket.request(dataType, actionStr, requestMap)
    // The request map is part of the name because a data type and action can occur several times.
    // There are three desk retrievals that differ only in their maps.
    const name = `${dataType} ${actionStr} ${JSON.stringify(requestMap)}`
    // A stream reply has no HTTP status. Failure is recognised by "_FAIL" in the action it
    // returns.
    expect([name, reply.actionStr]).toEqual([name, expect.not.stringContaining('_FAIL')])
    // The checker takes JSON text, so the parsed map is turned back into a string. Unlike in the
    // HTTP loop, entries of type "unknown" are passed on too, and that type accepts any value.
    replies.push({ name, type, json: JSON.stringify(reply.responseMap) })
  }
  // Checking at the end lets one failure list the mismatches of all replies, instead of stopping
  // at the first.
  expect(findTypeErrors(replies)).toEqual([])
  // Fails the test even if each reply was right, should the demo have recorded anything under
  // `unexpected`.
  expect(control.unexpected()).toEqual([])
}, 30_000)

test('responds with 403 without a session, and to writes without the CSRF token', async () => {
  // The `open` table is left out, since its requests need no session. Reads are tried without the
  // cookie only. Writes are tried twice, once without the cookie and once without the token, which
  // shows that each is required on its own.
  for (const [request, , sent] of requests)
    for (const without of request.startsWith('GET') ? ['cookie'] : ['cookie', 'x-csrftoken']) {
      // The computed key comes last so that it overrides a header of the same name from `sent`.
      // The request's other headers and its body stay as they were.
      const { status } = await send('bo', request, { ...sent, headers: { ...sent?.headers, [without]: '' } })
      expect([request, without, status]).toEqual([request, without, 403])
    }
}, 30_000)

/** Further error cases are tested in each feature's folder. */
test.each<[request: string, status: number, sent?: RequestOptions]>([
  ['GET /location_data/b-none/', 404],
  ['GET /campus/b-none/buildings/', 404],
  ['GET /floor/fhq9/building/', 404],
  ['GET /v1/qrcode/d-none', 404],
  ['GET /building/works/zone/id:za-hq-5-5/?fields=shape', 404],
  ['POST /building/hq/zone/id:za-hq-5-5/', 400, json({ coord_x: '500' })],
  ['POST /building/hq/cancel/id:za-hq-5-99/', 404],
  ['GET /building/hq/temp_prefs/id:zl-hq-5-1/?user=1', 404],
  ['GET /building/hq/floor/9/neighborhoods/', 404],
  ['GET /neighborhood/availability/?neighborhood=n-none', 404],
  ['GET /bookable_zones/list/b-none/', 404],
  ['GET /calendar/delegate_token/zr-none', 404],
  ['POST /survey_dismiss/', 400, multipart({ type: 'other' })],
  ['GET /building/b-none/weather/', 404],
])('%s is rejected with %i', async (request, status, sent) => {
  // Checks the status and the start of the JSON error, but not the wording of the message. The
  // table mixes unknown ids, which give 404, with malformed bodies, which give 400, such as a
  // coordinate sent as the string '500'. An id of the wrong kind also counts as unknown: zl-hq-5-1
  // works as a light above but not as a temperature zone.
  expect(await send('bo', request, sent)).toMatchObject({
    status,
    text: expect.stringContaining('{"error":') as string,
  })
})

test('people search reflects a user’s new building and new "my desk"', async () => {
  // A function rather than a stored result, because the same search has to run before and after
  // the changes. Another user does the searching, so the result shows what colleagues see.
  const find = async () => (await send('bo', 'GET /v1/search/users?combineResults=true&query=ada%20moss')).body
  // Pins down the starting values. Without this, the final check could pass on data that had been
  // there all along.
  expect(await find()).toMatchObject({ results: [{ lastBuilding: 'b-hq', myDesk: { name: '3.247' } }] })
  // Reporting a position in a zone of another building is what changes `lastBuilding`. The desk is
  // changed separately, through the stream.
  await send('ada', 'POST /building/works/zone/id:za-works-2-3/', json({ coord_x: 500, coord_y: 1200 }))
  const socket = await openSocket(url, control.session('ada'))
  // The `myDesk` flag on a favorite is what makes it the user's desk in search results. Its id
  // d-works-2-5 appears there under the name 2.005.
  const desk = { itemType: 'desk', itemId: 'd-works-2-5', locationId: 'za-works-2-1', x: 526, y: 176, myDesk: true }
  // Awaiting the reply matters: the search goes over HTTP and could otherwise overtake the change
  // made on the socket.
  await socket.request('favorites', 'create', { entries: [desk] })
  expect(await find()).toMatchObject({ results: [{ lastBuilding: 'b-works', myDesk: { name: '2.005' } }] })
})
