import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { emit } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useCards } from './cards-store'
import { followCards } from './follow-cards'

const card = (id: string, more = {}) => ({ id, name: id, order: 1, kind: 'MENU', content: {}, ...more })
const refs = (...ids: string[]) => ({ cards: ids.map(id => ({ id, endpoint: 'cards' })) })
const settle = () => vi.advanceTimersByTimeAsync(0)
const shown = () => useCards().all.map(({ id, name }) => (name === id ? id : `${id} ${name}`))
let server: ReturnType<typeof fakeServer>

const moveTo = (id: string) => emit('whereami.answered', { lastBuildingId: id })

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  server = fakeServer({
    'GET /v1/me/cards/': [card('news'), { name: 'no id' }],
    'GET /v1/cards?ids_only=true': refs('lift', 'menu', 'broken'),
    'GET /v1/cards/lift': card('lift', { refresh_time: 30 }),
    'GET /v1/cards/menu': card('menu'),
  })
  followCards()
})

test('cards that cannot be read are missing, and the others are read again in their own time', async () => {
  moveTo('b1')
  expect(useCards().showPlaceholderCard).toBe(true)
  await settle()
  moveTo('b1')
  expect(shown(), 'the server says every minute where they are').toEqual(['news', 'lift', 'menu'])
  expect(useCards().showPlaceholderCard).toBe(false)

  const reads = () => server.asked.filter(address => address === 'GET /v1/cards/lift').length
  await vi.advanceTimersByTimeAsync(30_000)
  expect(reads()).toBe(2)
  server.replies['GET /v1/cards/lift'] = card('lift', { refresh_time: 5 })
  await vi.advanceTimersByTimeAsync(30_000 + 10_000)
  expect(reads()).toBe(5)
  server.replies['GET /v1/cards/lift'] = card('lift')
  await vi.advanceTimersByTimeAsync(60_000)
  expect(reads()).toBe(6)
})

test('what a bad line has swallowed comes later', async () => {
  const whole = { ...server.replies, 'GET /v1/cards/broken': card('broken') }
  Object.assign(server.replies, { 'GET /v1/me/cards/': 503, 'GET /v1/cards?ids_only=true': 503 })
  moveTo('b1')
  await settle()
  expect(shown()).toEqual([])
  Object.assign(server.replies, whole, { 'GET /v1/cards/broken': 503 })
  moveTo('b1')
  await settle()
  expect(shown()).toEqual(['news', 'lift', 'menu'])
  Object.assign(server.replies, whole)
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toEqual(['news', 'lift', 'menu', 'broken'])
})

test.each(['b2', ''])('what was asked for in another building changes nothing in "%s"', async next => {
  const answerNews = server.answerLate('GET /v1/me/cards/')
  moveTo('b1')
  await settle()
  const answerList = server.answerLate('GET /v1/cards?ids_only=true')
  const answerLift = server.answerLate('GET /v1/cards/lift')
  const answerUpdate = server.answerLate('PATCH /v1/cards/menu')
  void useCards().getSdkCards()
  void useCards().refreshSdkCardContent({ cardId: 'lift' })
  void useCards().updateSdkCardContentWithEndpoint({ cardId: 'menu', cardData: {} })
  Object.assign(server.replies, { 'GET /v1/cards?ids_only=true': refs(), 'GET /v1/me/cards/': 500 })
  moveTo(next)
  const asked = server.asked.length
  answerNews([card('news')])
  answerList(refs('lift'))
  answerLift(card('lift', { refresh_time: 1 }))
  answerUpdate(card('menu'))
  await vi.advanceTimersByTimeAsync(60_000)
  expect(shown()).toEqual([])
  expect(server.asked).toHaveLength(asked)
})

test('a card shows what came of its update, whatever an earlier question still brings', async () => {
  moveTo('b1')
  await settle()
  const answer = server.answerLate('GET /v1/cards/lift')
  server.replies['PATCH /v1/cards/lift'] = card('lift', { name: 'called' })
  const refresh = useCards().refreshSdkCardContent({ cardId: 'lift' })
  const menu = useCards().all[2]
  await useCards().updateSdkCardContentWithEndpoint({ cardId: 'lift', cardData: {} })
  answer(card('lift', { name: 'idle' }))
  await refresh
  expect(shown()).toEqual(['news', 'lift called', 'menu'])
  expect(useCards().all[2], 'the others are not touched').toBe(menu)
  server.replies['PATCH /v1/cards/lift'] = 400
  const refused = useCards().updateSdkCardContentWithEndpoint({ cardId: 'lift', cardData: {} })
  await expect(refused).rejects.toMatchObject({ status: 400 })
})

test('who moves in the building keeps the cards until the new ones come', async () => {
  moveTo('b1')
  await settle()
  const answer = server.answerLate('GET /v1/cards?ids_only=true')
  const asked = server.asked.length
  emit('LocationInfo.userMoved', { from: {}, to: { zoneIsValid: false } })
  expect(server.asked, 'there they were all along').toHaveLength(asked)
  emit('LocationInfo.userMoved', { from: { zoneIsValid: false }, to: { zoneIsValid: false } })
  await settle()
  expect(shown()).toEqual(['news', 'lift', 'menu'])
  answer(refs('menu'))
  await settle()
  expect(shown()).toEqual(['news', 'menu'])
})
