/*
 * Tests preferences, coworker lookup and favorites through HTTP requests and sockets on one shared
 * demo server. Changes made by one user or socket are checked from another that subscribed
 * beforehand. Those checks poll, because pushes arrive independently of the response to the
 * change.
 */
import { beforeEach, expect, test } from 'vitest'
import type { Preferences, UserLookup } from '../../src/base/records/people'
import { openSocket } from '../stream/test-socket'
import { json, openDemo } from '../test-client'

const { url, control, send } = await openDemo()
// Resets the shared server, so that preferences and favorites saved by one test do not reach the
// next.
beforeEach(() => control.reset({ now: '2026-12-21T08:05:00Z' }))

/**
 * The `null` is deliberate input: the server skips such values when saving.
 */
const wanted: Preferences = {
  weeklyPreference: [3],
  workspaceShared: false,
  ehsResponder: true,
  firstAidAssistant: null,
  selectedNeighborhood: { 'b-hq': { fhq3: ['n-hq-3-1'] } },
}

// Every POST sends the same preferences. `shoeSize` matches none of their names, which leaves
// nothing to save, and the device route finds neither platform nor token.
test.each([
  ['GET /users/u-ada/preferences/', 200],
  ['GET /users/u-bo/preferences/', 403],
  ['GET /users/u-none/workspace-shared/', 404],
  ['GET /desk/d-none/users/?search_text=', 404],
  ['POST /users/u-bo/preferences/', 403],
  ['POST /users/u-ada/preferences/shoeSize', 400],
  ['POST /firebase/update/user/device/', 400],
])('%s responds with %i', async (request, status) => {
  expect((await send('ada', request, request.startsWith('POST') ? json(wanted) : {})).status).toBe(status)
})

test('saves one or all preferences, and pushes a sharing change to coworkers', async () => {
  const bo = await openSocket(url, control.session('bo'))
  await bo.request('desk', 'retrieve', { floorId: 'fhq3', deskId: 'd-hq-3-247', subscribe: true })
  const read = async () => (await send<Preferences>('ada', 'GET /users/u-ada/preferences/')).body
  const before = await read()
  // The body holds all preferences, but the URL names one, so the rest must stay as they were.
  await send('ada', 'POST /users/u-ada/preferences/selectedNeighborhood', json(wanted))
  expect(await read()).toEqual({ ...before, selectedNeighborhood: wanted.selectedNeighborhood })
  await send('ada', 'POST /users/u-ada/preferences/', json(wanted))
  // `firstAidAssistant` was sent as `null` and therefore keeps its stored `false`.
  expect(await read()).toEqual({ ...wanted, firstAidAssistant: false })
  expect((await send('bo', 'GET /users/u-ada/workspace-shared/')).body).toEqual({ workspaceShared: false })
  await expect
    .poll(() => bo.pushes.at(-1)?.responseMap.entries)
    .toMatchObject([{ events: [{ userWorkspaceShared: false }, {}] }])
})

// Each search word may match the start of any name or the e-mail address, in any order and case.
// The desk lookup leaves out the user who asks, and `fay` finds no `ada` because results stay
// within one organization.
test.each([
  ['/organization/my/users/?search_text=fi%20DAN', 'ada', ['dana.fink@birch.test']],
  ['/desk/d-hq-3-1/users/?search_text=ada', 'ada', []],
  ['/organization/my/users/?search_text=ada', 'ada', ['ada@birch.test']],
  ['/organization/my/users/?search_text=ada', 'fay', []],
])('%s as %s finds %j', async (path, user, emails) => {
  const { status, result } = (await send<UserLookup>(user, `GET ${path}`)).body
  expect([status, result.map(({ email }) => email)]).toEqual(['success', emails])
})

test('keeps at most one "my desk", and pushes changed favorites to the user’s other socket', async () => {
  // Two sessions of the same person, so the change on one socket has to reach the other.
  const [here, there] = [await openSocket(url, control.session('ada')), await openSocket(url, control.session('ada'))]
  await there.request('favorites', 'retrieve', { subscribe: true })
  const seen = () =>
    (there.pushes.at(-1)?.responseMap.entries as Record<string, unknown>[] | undefined)?.map(
      ({ itemId, myDesk, name }) => [itemId, myDesk, name],
    )
  const corner = { itemType: 'location', itemId: 'za-hq-3-5', locationId: 'za-hq-3-5', x: 120, y: 1000 }
  // Setting `myDesk` here also clears it on the desk that had it.
  await here.request('favorites', 'update', { entries: [{ ...corner, name: 'Here', myDesk: true }] })
  await expect.poll(seen).toEqual([
    ['d-hq-3-247', false, undefined],
    ['za-hq-3-5', true, 'Here'],
    ['za-hq-5-2', false, undefined],
  ])
  // An entry is found by `itemType` and `itemId` alone, so the missing name does not matter.
  await here.request('favorites', 'delete', { entries: [corner] })
  // An empty list is valid and removes nothing, which leaves two of the three favorites.
  await here.request('favorites', 'delete', { entries: [] })
  await expect.poll(seen).toHaveLength(2)
})
