/*
 * Checks several parts of the user data together: which desk a coworker's pin uses, how an amenity
 * reply is flattened, and how preferences are read and saved. Map pins are observed through the
 * event bus, server traffic through a fake server or a stubbed fetch. The clock stands at noon, so
 * the booking times are offsets from that moment.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { on } from '../../base/events'
import { fakeServer } from '../../base/fake-server'
import { useUserInfo } from './user-info-store'
import { Amenity } from '../buildings/amenity'
import { getPreferences, getWorkspaceShared, saveNeighborhoodPreference, savePreferences } from './preferences'
import { usePreferences } from './preferences-store'
import { UserInfo } from './person'

const NOON = Date.parse('2026-12-21T12:00Z')
/**
 * The slash in the user id u/ada must be escaped, or it would split the path.
 */
const PATH = '/users/u%2Fada/preferences/'

beforeEach(() => {
  vi.useFakeTimers({ now: NOON })
  setActivePinia(createPinia())
  useUserInfo().$patch({ encryptedUserId: 'u/ada', oldWorkspaceShared: true })
})

const desk = (id: string) => ({ id, x: 1, y: 2, floorId: 'f3' }) as never

test('people sit at the desk that they have booked for now, else at their own', () => {
  const at = (start: number, end: number) => [{ id: 'r1', start: NOON + start, end: NOON + end, desk: desk('booked') }]
  const seen: string[] = []
  const end = on('auraloMap.addCoworkerPin', ({ initials, prioritizedDesk }) => {
    seen.push(`${initials} ${prioritizedDesk?.id}`)
  })
  // Both ends of a booking are exclusive: one that starts or ends exactly at noon does not count,
  // and the person's own desk is used.
  for (const bookedDesks of [at(-1, 1), at(0, 1), at(-1, 0), []])
    new UserInfo({ firstName: 'Ada', bookedDesks, myDesk: desk('own') }).showCoworkerOnMap()
  // Has neither a booking nor a desk, so no pin is added and the list below stays at four.
  new UserInfo({ firstName: 'Bo', lastName: 'Reed' }).showCoworkerOnMap()
  end()
  expect(seen).toEqual(['A booked', 'A own', 'A own', 'A own'])
  expect(new UserInfo({ lastName: 'Reed' }).fullName).toBe('Reed')
})

test('an amenity is read as the floor plan names it', async () => {
  const { asked } = fakeServer({
    'GET /v1/amenities/a%231': { id: 'a#1', coords: { x: 1, y: 2 }, kind: { code: 'gym', name: 'Gym' }, hours: '8–20' },
    'GET /v1/amenities/a2': { id: 'a2', kind: { code: 'gym', name: 'Gym' } },
  })
  // The coordinates move to the top level, kind is split into its code and its name, and the
  // absent image becomes an empty string.
  const gym = { id: 'a#1', x: 1, y: 2, kind: 'gym', kindText: 'Gym', hours: '8–20', imageFullUrl: '' }
  expect(await Amenity.fetch('a#1')).toEqual(gym)
  await expect(Amenity.fetch('a2')).rejects.toThrow()
  await expect(Amenity.fetch('')).rejects.toThrow('invalid id')
  // The empty id is rejected before any request, so only the other two fetches reach the server.
  expect(asked).toHaveLength(2)
})

test('a preference that is off stays off, one that is missing stays as it was', async () => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: false, ehsResponder: true, weeklyPreference: [] } })
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: false, ehsResponder: true, firstAidAssistant: null })
  // The null leaves ehsResponder at true. The absent workspaceShared ends up true, the value that
  // oldWorkspaceShared has in this setup, and not the false read before.
  server.replies[`GET ${PATH}`] = { ehsResponder: null, weeklyPreference: [1] }
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: true, ehsResponder: true, weeklyPreference: [1] })
})

test('nothing is saved over preferences that were never read', async () => {
  const bodies: unknown[] = []
  // While this is undefined, every request gets a 500.
  let answer: object | undefined
  vi.stubGlobal('fetch', (url: string, { method, body }: RequestInit) => {
    if (method === 'POST') bodies.push([url, JSON.parse(body as string)])
    return Promise.resolve(answer ? Response.json(answer) : new Response('{}', { status: 500 }))
  })
  usePreferences().setSelectedNeighborhood('b1', 'f3', ['n1'])
  await expect(saveNeighborhoodPreference()).rejects.toThrow()
  answer = { weeklyPreference: [0, 2], workspaceShared: true, selectedNeighborhood: { b1: { f3: ['n9'] } } }
  // The choice made before the failed attempt is still unsaved, so it is laid over the fetched
  // preferences: n1 replaces n9 in the posted body.
  await saveNeighborhoodPreference()
  await savePreferences({ workspaceShared: false })
  const all = {
    weeklyPreference: [0, 2],
    workspaceShared: true,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: { b1: { f3: ['n1'] } },
  }
  expect(bodies).toEqual([
    [`${PATH}selectedNeighborhood`, all],
    [PATH, { ...all, workspaceShared: false }],
  ])
  answer = { workspaceShared: false }
  expect(await getWorkspaceShared('u2')).toBe(false)
})
