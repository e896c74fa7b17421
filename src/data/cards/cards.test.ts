/*
 * Drives the cards store through location events and direct calls against a fake server, under
 * fake timers that let polling intervals pass at once. A typical test emits a location response
 * with `moveTo`, lets the requests finish with `settle`, then compares `shown()`, where HTML cards
 * come before SDK cards. Replies are changed while a test runs, and deferred ones are answered by
 * hand to make responses late or overlapping. Pinia and the server are set up anew before each
 * test.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { emit } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useCards } from './cards-store'
import { followCards } from './follow-cards'

/**
 * The name defaults to the id, so `shown` prints just `lift` for an unchanged card and `lift
 * arrived` once a response with another name is stored.
 */
const card = (id: string, more = {}) => ({ id, name: id, order: 1, kind: 'MENU', content: {}, ...more })
const refs = (...ids: string[]) => ({ cards: ids.map(id => ({ id, endpoint: 'cards' })) })
/**
 * Runs pending promises and timers that are already due without moving the clock, so no polling
 * interval elapses meanwhile.
 */
const settle = () => vi.advanceTimersByTimeAsync(0)
const shown = () => useCards().all.map(({ id, name }) => (name === id ? id : `${id} ${name}`))
let server: ReturnType<typeof fakeServer>

const moveTo = (id: string) => emit('whereami.answered', { lastBuildingId: id })

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  // The list names `broken`, which has no reply here and so fails to load.
  server = fakeServer({
    'GET /v1/me/cards/': [card('news'), { name: 'no id' }],
    'GET /v1/cards?ids_only=true': refs('lift', 'menu', 'broken'),
    'GET /v1/cards/lift': card('lift', { refresh_time: 30 }),
    'GET /v1/cards/menu': card('menu'),
  })
  followCards()
})

test('omits cards that fail to load and refreshes the others at their own intervals', async () => {
  moveTo('b1')
  expect(useCards().showPlaceholderCard).toBe(true)
  await settle()
  moveTo('b1')
  expect(shown(), 'a repeated location response keeps the cards').toEqual(['news', 'lift', 'menu'])
  expect(useCards().showPlaceholderCard).toBe(false)

  const reads = () => server.requests.filter(address => address === 'GET /v1/cards/lift').length
  await vi.advanceTimersByTimeAsync(30_000)
  expect(reads()).toBe(2)
  // The new interval arrives with the read at 60 s and leads to reads at 65 s and 70 s. With those
  // at 0 s and 30 s that makes 5.
  server.replies['GET /v1/cards/lift'] = card('lift', { refresh_time: 5 })
  await vi.advanceTimersByTimeAsync(30_000 + 10_000)
  expect(reads()).toBe(5)
  // The read at 75 s is the sixth and brings a card without a refresh time, which ends its
  // polling.
  server.replies['GET /v1/cards/lift'] = card('lift')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reads()).toBe(6)
})

test('refreshes a card while another one is still loading', async () => {
  server.deferReply('GET /v1/cards/menu')
  server.replies['GET /v1/cards/lift'] = card('lift', { refresh_time: 2 })
  moveTo('b1')
  await settle()
  // `menu` stays unanswered to the end, so `lift` can be read again after 2 s only if its polling
  // does not wait for the whole list.
  server.replies['GET /v1/cards/lift'] = card('lift', { name: 'arrived' })
  await vi.advanceTimersByTimeAsync(2000)
  expect(shown()).toEqual(['news', 'lift arrived'])
})

test('retries card lists and cards that failed to load', async () => {
  const whole = { ...server.replies, 'GET /v1/cards/broken': card('broken') }
  Object.assign(server.replies, { 'GET /v1/me/cards/': 503, 'GET /v1/cards?ids_only=true': 503 })
  moveTo('b1')
  await settle()
  expect(shown()).toEqual([])
  Object.assign(server.replies, whole, { 'GET /v1/cards/broken': 503 })
  // Entering the same building again reruns the two list requests in `failed`. A failed card is
  // not in that set: `loadAndPoll` schedules it after 60 s instead.
  moveTo('b1')
  await settle()
  expect(shown()).toEqual(['news', 'lift', 'menu'])
  Object.assign(server.replies, whole)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toEqual(['news', 'lift', 'menu', 'broken'])
})

test.each(['b2', ''])('ignores responses for the previous building after a move to "%s"', async next => {
  const respondNews = server.deferReply('GET /v1/me/cards/')
  moveTo('b1')
  await settle()
  const respondList = server.deferReply('GET /v1/cards?ids_only=true')
  const respondLift = server.deferReply('GET /v1/cards/lift')
  const respondUpdate = server.deferReply('PATCH /v1/cards/menu')
  void useCards().getSdkCards()
  void useCards().refreshSdkCardContent({ cardId: 'lift' })
  void useCards().updateSdkCardContentWithEndpoint({ cardId: 'menu', cardData: {} })
  // The next building gets no cards of its own, so a card in the final list could come only from a
  // late response.
  Object.assign(server.replies, { 'GET /v1/cards?ids_only=true': refs(), 'GET /v1/me/cards/': 500 })
  moveTo(next)
  const requestCount = server.requests.length
  respondNews([card('news')])
  respondList(refs('lift'))
  respondLift(card('lift', { refresh_time: 1 }))
  respondUpdate(card('menu'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toEqual([])
  expect(server.requests).toHaveLength(requestCount)
})

test('keeps the result of a card update when an earlier refresh responds later', async () => {
  moveTo('b1')
  await settle()
  const respond = server.deferReply('GET /v1/cards/lift')
  server.replies['PATCH /v1/cards/lift'] = card('lift', { name: 'called' })
  const refresh = useCards().refreshSdkCardContent({ cardId: 'lift' })
  const menu = useCards().all[2]
  await useCards().updateSdkCardContentWithEndpoint({ cardId: 'lift', cardData: {} })
  // `updated` has changed since this refresh was sent, so `load` returns the card without storing
  // it.
  respond(card('lift', { name: 'idle' }))
  await refresh
  expect(shown()).toEqual(['news', 'lift called', 'menu'])
  expect(useCards().all[2], 'other cards keep their identity').toBe(menu)
  server.replies['PATCH /v1/cards/lift'] = 400
  const rejected = useCards().updateSdkCardContentWithEndpoint({ cardId: 'lift', cardData: {} })
  await expect(rejected).rejects.toMatchObject({ status: 400 })
})

test('refreshes a card whose id is a number in the list and a text in the card', async () => {
  server.replies['GET /v1/cards?ids_only=true'] = { cards: [{ id: 7 }] }
  server.replies['GET /v1/cards/7'] = card('7', { refresh_time: 5 })
  moveTo('b1')
  await settle()
  server.replies['GET /v1/cards/7'] = card('7', { name: 'newer' })
  await vi.advanceTimersByTimeAsync(5000)
  expect(shown()).toEqual(['news', '7 newer'])
})

test('a card keeps the rest of its content if an update returns only a part of it', async () => {
  server.replies['GET /v1/cards/menu'] = card('menu', { content: { types: ['IT'], sent: '1' } })
  server.replies['PATCH /v1/cards/menu'] = card('menu', { content: { sent: '2' } })
  moveTo('b1')
  await settle()
  const update = { cardId: 'menu', cardData: {}, keepsContent: true }
  // The caller gets the card as the server sent it; the old content is merged only into the stored
  // card.
  expect((await useCards().updateSdkCardContentWithEndpoint(update)).content).toEqual({ sent: '2' })
  expect(useCards().all[2]?.content).toEqual({ types: ['IT'], sent: '2' })
})

test('after a move within the building, keeps the old cards until the new ones arrive', async () => {
  moveTo('b1')
  await settle()
  const respond = server.deferReply('GET /v1/cards?ids_only=true')
  const requestCount = server.requests.length
  emit('LocationInfo.userMoved', { from: {}, to: { zoneIsValid: false } })
  expect(server.requests, 'the initial location is not a move').toHaveLength(requestCount)
  emit('LocationInfo.userMoved', { from: { zoneIsValid: false }, to: { zoneIsValid: false } })
  await settle()
  expect(shown()).toEqual(['news', 'lift', 'menu'])
  // The new list lacks `lift`, which removes it. `news` stays because a move within the building
  // does not reload the HTML cards.
  respond(refs('menu'))
  await settle()
  expect(shown()).toEqual(['news', 'menu'])
})

test.each([
  ['GET /v1/cards/lift', 502, ['news', 'menu']],
  ['GET /v1/cards?ids_only=true', 502, ['news']],
])('after a move, drops the cards of the previous place if %s fails', async (address, reply, expected) => {
  moveTo('b1')
  await settle()
  server.replies[address] = reply
  await useCards().getSdkCards()
  expect(shown()).toEqual(expected)
})

test.each([
  ['GET /v1/me/cards/', '<html></html>', 2],
  ['GET /v1/me/cards/', '', 1],
  ['GET /v1/cards?ids_only=true', {}, 2],
])('retries %s only if the response body is malformed (body: %j)', async (address, reply, requestCount) => {
  server.replies[address] = reply
  moveTo('b1')
  await settle()
  // For the same building a request is sent only if the list is in `failed`, so a count of 2 means
  // that the first reply was treated as a failure.
  moveTo('b1')
  await settle()
  expect(server.requests.filter(each => each === address)).toHaveLength(requestCount)
})
