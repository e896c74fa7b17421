import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { getPreferences, getWorkspaceShared, saveNeighborhoodPreference, savePreferences } from './preferences'
import { usePreferences } from './preferences-store'
import { useUserInfo } from './user-info-store'

const PATH = '/users/u%2Fada/preferences/'

beforeEach(() => {
  setActivePinia(createPinia())
  useUserInfo().$patch({ encryptedUserId: 'u/ada', oldWorkspaceShared: true })
})

test('a preference that is off stays off, one that is missing stays as it was', async () => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: false, ehsResponder: true, weeklyPreference: [] } })
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: false, ehsResponder: true, firstAidAssistant: null })
  server.replies[`GET ${PATH}`] = { ehsResponder: null, weeklyPreference: [1] }
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: true, ehsResponder: true, weeklyPreference: [1] })
})

test('an answer that was asked for before a change does not take it back', async () => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: true }, [`POST ${PATH}`]: {} })
  await getPreferences()
  const answerLate = server.answerLate(`GET ${PATH}`)
  const late = getPreferences()
  await savePreferences({ workspaceShared: false })
  answerLate({ workspaceShared: true })
  await late
  expect(usePreferences().data.workspaceShared).toBe(false)
})

test('nothing is saved over preferences that were never read', async () => {
  const bodies: unknown[] = []
  let answer: object | undefined
  vi.stubGlobal('fetch', (url: string, { method, body }: RequestInit) => {
    if (method === 'POST') bodies.push([url, JSON.parse(body as string)])
    return Promise.resolve(answer ? Response.json(answer) : new Response('{}', { status: 500 }))
  })
  usePreferences().setSelectedNeighborhood('b1', 'f3', ['n1'])
  await expect(saveNeighborhoodPreference()).rejects.toThrow()
  answer = { weeklyPreference: [0, 2], workspaceShared: true, selectedNeighborhood: { b1: { f3: ['n9'], f4: ['n4'] } } }
  await saveNeighborhoodPreference()
  // The second goes out before the first is answered.
  await Promise.all([savePreferences({ workspaceShared: false }), savePreferences({ ehsResponder: true })])
  const all = {
    weeklyPreference: [0, 2],
    workspaceShared: true,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: { b1: { f3: ['n1'], f4: ['n4'] } },
  }
  expect(bodies).toEqual([
    [`${PATH}selectedNeighborhood`, all],
    [PATH, { ...all, workspaceShared: false }],
    [PATH, { ...all, workspaceShared: false, ehsResponder: true }],
  ])
  answer = { workspaceShared: false }
  expect(await getWorkspaceShared('u2')).toBe(false)
})
