/*
 * Checks that preferences survive partial replies, late replies, failed fetches and edits made on
 * another device. A save first fetches the current preferences, lays the edit over them and posts
 * the result, so a failed fetch must stop the post. Most tests change the fake server's replies
 * between calls to imitate those situations, and then look at the store or the recorded requests.
 */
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

test('keeps a false preference, and leaves a missing or null one unchanged', async () => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: false, ehsResponder: true, weeklyPreference: [] } })
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: false, ehsResponder: true, firstAidAssistant: null })
  server.replies[`GET ${PATH}`] = { ehsResponder: null, weeklyPreference: [1] }
  // A missing workspaceShared reads as true, the value that oldWorkspaceShared has in this setup,
  // while the null ehsResponder keeps its earlier true.
  await getPreferences()
  expect(usePreferences().data).toMatchObject({ workspaceShared: true, ehsResponder: true, weeklyPreference: [1] })
})

test('a stale response does not revert a saved change', async () => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: true }, [`POST ${PATH}`]: {} })
  await getPreferences()
  const respondLate = server.deferReply(`GET ${PATH}`)
  // Started before the save but answered after it. Applying its reply would turn workspaceShared
  // back to true.
  const late = getPreferences()
  server.replies[`GET ${PATH}`] = { workspaceShared: true }
  await savePreferences({ workspaceShared: false })
  respondLate({ workspaceShared: true })
  await late
  expect(usePreferences().data.workspaceShared).toBe(false)
})

test('a neighborhood choice is laid over freshly fetched preferences, and not posted if the fetch fails', async () => {
  const POST = `POST ${PATH}selectedNeighborhood`
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: true }, [POST]: {} })
  await getPreferences()
  usePreferences().setSelectedNeighborhood('b1', 'f3', ['n1'])
  // A number stands for a failing status, here for the fetch that precedes the post.
  server.replies[`GET ${PATH}`] = 502
  await expect(saveNeighborhoodPreference()).rejects.toThrow()
  expect(server.requests).not.toContain(POST)
  server.replies[`GET ${PATH}`] = { workspaceShared: false, selectedNeighborhood: { b1: { f3: ['n9'] } } }
  await saveNeighborhoodPreference()
  // Sharing follows the fresh reply, while n1 replaces the server's n9 because the choice was not
  // saved yet.
  expect(usePreferences().data).toMatchObject({ workspaceShared: false, selectedNeighborhood: { b1: { f3: ['n1'] } } })
  // The successful save has used up the pending choice, so nothing is laid over this reply and n9
  // shows.
  await getPreferences()
  expect(usePreferences().getSelectedNeighborhoods('b1', 'f3'), 'once saved, the server decides').toEqual(['n9'])
})

// Each row holds the title, the edit and the expected store. Editing a day keeps the server's
// newer false for sharing, whereas taking a helper role switches sharing on again.
test.each([
  ['a day', { weeklyPreference: [4] }, { workspaceShared: false, weeklyPreference: [4] }],
  ['a helper role, which needs the sharing', { ehsResponder: true }, { workspaceShared: true, ehsResponder: true }],
])('after another device has stopped the sharing, saves %s', async (_, edited, expected) => {
  const server = fakeServer({ [`GET ${PATH}`]: { workspaceShared: true, weeklyPreference: [1] }, [`POST ${PATH}`]: {} })
  await getPreferences()
  server.replies[`GET ${PATH}`] = 502
  await expect(savePreferences(edited)).rejects.toThrow()
  expect(server.requests).not.toContain(`POST ${PATH}`)
  server.replies[`GET ${PATH}`] = { workspaceShared: false, weeklyPreference: [1] }
  await savePreferences(edited)
  expect(usePreferences().data).toMatchObject(expected)
})

test('loads the preferences before saving, and runs saves in sequence', async () => {
  const bodies: unknown[] = []
  let response: object | undefined
  vi.stubGlobal('fetch', (url: string, { method, body }: RequestInit) => {
    if (method === 'POST') {
      // Makes the stub remember what was posted, so the next fetch returns it. While response is
      // undefined the assignment is skipped and the post fails too.
      response &&= JSON.parse(body as string) as object
      bodies.push([url, response])
    }
    return Promise.resolve(response ? Response.json(response) : new Response('{}', { status: 500 }))
  })
  usePreferences().setSelectedNeighborhood('b1', 'f3', ['n1'])
  await expect(saveNeighborhoodPreference()).rejects.toThrow()
  response = {
    weeklyPreference: [0, 2],
    workspaceShared: true,
    selectedNeighborhood: { b1: { f3: ['n9'], f4: ['n4'] } },
  }
  await saveNeighborhoodPreference()
  // The second save is started before the first has finished.
  await Promise.all([savePreferences({ workspaceShared: false }), savePreferences({ weeklyPreference: [1] })])
  // Only floor f3 is replaced by the choice; f4 of the same building keeps the server's value.
  // Preferences absent from the reply are posted as null.
  const all = {
    weeklyPreference: [0, 2],
    workspaceShared: true,
    ehsResponder: null,
    firstAidAssistant: null,
    selectedNeighborhood: { b1: { f3: ['n1'], f4: ['n4'] } },
  }
  // The last body contains workspaceShared false, which proves that the second save waited for the
  // first. Had both started from the same fetched state, it would still say true.
  expect(bodies).toEqual([
    [`${PATH}selectedNeighborhood`, all],
    [PATH, { ...all, workspaceShared: false }],
    [PATH, { ...all, workspaceShared: false, weeklyPreference: [1] }],
  ])
  response = { workspaceShared: false }
  expect(await getWorkspaceShared('u2')).toBe(false)
})
