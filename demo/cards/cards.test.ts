/*
 * Exercises the card endpoints through one demo server that the tests share. `send` makes a
 * request as a named user, and `control` changes the server's conditions by moving its clock or
 * overriding a card. The clock is set to the same moment before each test, so the expected
 * minutes, dates and door states are fixed numbers. Tests that involve a delay call
 * `control.advance` and then request the card again, because the state of a door, a lift or a
 * departure is worked out when the card is read.
 */
import { beforeEach, expect, test } from 'vitest'
import type { CardContents, HomeCard } from '../../src/base/records/cards'
import { json, openDemo } from '../test-client'

const { control, send, freezeAt } = await openDemo()
beforeEach(() => freezeAt('2026-12-21T09:00:00Z'))

/**
 * Sends a PATCH when `change` is given and a GET otherwise, and returns the content of the card in
 * the reply. `_kind` is not used at run time; it only selects the content type for the caller. The
 * HTTP status is not checked here, so the tests for rejected requests call `send` directly.
 */
async function contentOf<K extends keyof CardContents>(id: string, _kind: K, change?: unknown, user = 'ada') {
  const { body } = await (change
    ? send<HomeCard>(user, `PATCH /v1/cards/${id}`, json(change))
    : send<HomeCard>(user, `GET /v1/cards/${id}`))
  return body.content as CardContents[K]
}

test('serves each listed card with its template kind, and applies test overrides', async () => {
  const kinds: Record<string, string[]> = {}
  for (const user of ['ada', 'dan', 'fay']) {
    const { cards } = (await send<{ cards: HomeCard[] }>(user, 'GET /v1/cards?ids_only=true')).body
    // The list gives a numeric id as a number but the card itself gives text, hence the conversion
    // with `String` before the two are compared.
    for (const card of cards)
      expect((await send(user, `GET /v1/cards/${card.id}`)).body).toMatchObject({ ...card, id: String(card.id) })
    kinds[user] = cards.map(card => card.template_kind!)
  }
  // The kinds appear in deck order, so moving a card within a deck changes this expectation.
  expect(kinds).toEqual({
    ada: 'TRANSIT TABLE_TRAINS TABLE_GENERIC MENU HERO_PARKING NEW_PARK LOCKERS ELEVATOR YAMMER PELLAMY WORK_ORDER WORKDOTCOM MEETINGS TOBRA'.split(
      ' ',
    ),
    dan: ['LOCKERS', 'ELEVATOR', 'HOLOGRAM'],
    fay: ['WORK_ORDER', 'WORKDOTCOM', 'MEETINGS'],
  })
  expect((await send('ada', 'GET /v1/me/cards/')).body).toHaveLength(3)
  control.card('card-news', null)
  control.card('card-bus', { name: 'Ferry', content: { departures: [] } })
  // Three HTML cards, minus the one that was overridden with null.
  expect((await send('ada', 'GET /v1/me/cards/')).body).toHaveLength(2)
  // The override empties `departures`, while the merge keeps the three stations that it does not
  // mention.
  expect((await send('ada', 'GET /v1/cards/card-bus')).body).toMatchObject({
    name: 'Ferry',
    content: { departures: [], stations: [{}, {}, {}] },
  })
})

test('departures count down, and each card keeps its own selected station', async () => {
  const { departures } = await contentOf('card-bus', 'TRANSIT')
  expect(departures.slice(0, 2).map(({ destination, minutesUntil }) => [destination, minutesUntil])).toEqual([
    ['Old Town', 1],
    ['Airport', 4],
  ])
  // The Old Town line leaves at minute 1 of the hour, so one minute after 09:00 its wait is 0.
  control.advance(60_000)
  expect((await contentOf('card-bus', 'TRANSIT')).departures[0]).toMatchObject({
    destination: 'Old Town',
    minutesUntil: 0,
  })
  const harbour = await contentOf('card-trains', 'TABLE_TRAINS', { cardInput: { customStation: 'HAR' } })
  expect(harbour).toMatchObject({ text: 'Harbour Bridge', cardInput: { customStation: 'HAR' } })
  // The trains card now shows the harbour, yet the bus card keeps its default, as choices are
  // stored by card and user.
  expect((await contentOf('card-bus', 'TRANSIT')).defaultStation.name).toBe('Central')
})

test('a locker can be reserved and unlocked, locks after 15 seconds, and can be released', async () => {
  const act = (action: number, more: object, user?: string) =>
    contentOf('card-lockers', 'LOCKERS', { lockers_card_input: { action, lockerBankId: 'lb-1', ...more } }, user)
  expect((await act(5, {})).selectedBank).toMatchObject({ name: 'Lobby', lockerGroups: { length: 8 } })
  // The other user takes door 101 first, so the next booking in the same group and bank gets 102.
  await act(4, { lockerGroupId: 'lg-small' }, 'bo')
  const { reservedLocker } = await act(4, { lockerGroupId: 'lg-small' })
  expect(reservedLocker).toMatchObject({ fullDoorNumber: '102', status: 'LOCKER_LOCKED' })
  const { lockerId } = reservedLocker!
  expect((await act(1, { lockerId })).reservedLocker?.status).toBe('LOCKER_UNLOCKED')
  // A door is open only while the time is before the unlock plus 15 seconds, so at exactly 15
  // seconds it is already locked.
  control.advance(15_000)
  expect((await act(0, { lockerId })).reservedLocker?.status).toBe('LOCKER_LOCKED')
  expect(await act(3, { lockerId })).not.toHaveProperty('reservedLocker')
})

test('skips a locker action when a test override reports a service error', async () => {
  control.card('card-lockers', { responseStatusCode: '503' })
  const booking = { lockers_card_input: { action: 4, lockerBankId: 'lb-1', lockerGroupId: 'lg-small' } }
  // With this override the PATCH route answers with a plain read and does not call the card's
  // `change`, so no booking is stored.
  expect(await contentOf('card-lockers', 'LOCKERS', booking)).not.toHaveProperty('reservedLocker')
})

test('a lift call completes after 6 seconds, and fails for a locked floor', async () => {
  const call = (from: string, to: string) =>
    contentOf('card-lift', 'ELEVATOR', { id: 'card-lift', area_source_id: from, area_destination_id: to })
  expect(await call('fhq1', 'fhq5')).toMatchObject({ callStatus: 'PENDING' })
  control.advance(6000)
  expect(await contentOf('card-lift', 'ELEVATOR')).toMatchObject({ callStatus: 'DONE', elevatorName: 'A' })
  // Two empty floors clear the finished call.
  expect(await call('', '')).toMatchObject({ callStatus: 'NONE' })
  expect(await call('fhq1', 'fhq8')).toMatchObject({ callStatus: 'ERROR', errorReason: 'area_is_locked' })
  const brokenCall = { area_source_id: 'a', area_destination_id: 'b' }
  expect(await contentOf('card-lift-works', 'ELEVATOR', brokenCall, 'dan')).toMatchObject({ callStatus: 'ERROR' })
})

test('work orders with large photos get consecutive ids, and a failed order uses none', async () => {
  // The image text is about 2 MB, more than Fastify's default body limit of 1 MiB, so these
  // requests depend on the larger limit that is set on the PATCH route.
  const report = (summary: string) => ({
    id: 'card-work',
    onBehalfOf: '',
    type: 'IT',
    category: 'Printer',
    subcategory: '',
    summary,
    detailed_description: 'Since noon',
    images: [`data:${'x'.repeat(2e6)}`],
    anonymous: false,
    propertyName: '',
    floor: '3',
  })
  expect(await contentOf('card-work', 'WORK_ORDER', report('Jam'))).toMatchObject({
    workOrderId: 'WO-1001',
    errorCode: 'NONE',
  })
  expect(await contentOf('card-work', 'WORK_ORDER', report('fail'))).toMatchObject({ errorCode: 'EMAIL_NOT_SENT' })
  expect(await contentOf('card-work', 'WORK_ORDER', report('Dark'))).toMatchObject({ workOrderId: 'WO-1002' })
})

test('the menu covers the current two weeks, and meetings need calendar access and include room bookings', async () => {
  const { restaurants } = await contentOf('card-menu', 'MENU')
  // 21 December 2026 is a Monday, so ten menus from that day match two weeks of five working days.
  expect(restaurants[0]).toMatchObject({ currentOccupancy: 16, menus: { length: 10, 0: { date: '2026-12-21' } } })
  expect(await contentOf('card-meetings', 'MEETINGS', undefined, 'bo')).toMatchObject({
    needsLogin: true,
    meetings: [],
  })
  const { meetings } = await contentOf('card-meetings', 'MEETINGS')
  expect(meetings.find(({ name }) => name === 'Stand-up')).toMatchObject({
    auraloBookingId: 'r-ada-room',
    location: 'Oak 3',
  })
})

test.each([
  ['card-bus', { updateInput: { customStation: 'st-9' } }, 400],
  ['card-lockers', { lockers_card_input: { action: 4, lockerBankId: 'lb-1', lockerGroupId: 'lg-large' } }, 400],
  ['card-lockers', { lockers_card_input: { action: 1, lockerBankId: 'lb-1', lockerId: 'lk-1-101' } }, 400],
  ['card-work', { type: 'IT' }, 400],
  ['card-ask', {}, 405],
  ['card-none', {}, 404],
])('the card %s rejects the body %j with status %i', async (id, body, status) => {
  // The statuses come from successive steps: 404 if the user's deck lacks the card, 405 if the
  // card has no `change`, and 400 if `change` refuses the body.
  expect((await send('ada', `PATCH /v1/cards/${id}`, json(body))).status).toBe(status)
})
