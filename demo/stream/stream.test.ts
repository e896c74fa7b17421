/*
 * Tests the data stream end to end, through real sockets against one demo server that all tests
 * here share. A test opens a socket for a user, sends frames, and uses the control methods to
 * change the server's state behind the socket's back. Pushed frames arrive at no fixed moment, so
 * the tests poll for them.
 */
import { beforeEach, expect, test } from 'vitest'
import { openDemo } from '../test-client'
import { openSocket } from './test-socket'

const { url, control } = await openDemo()
// Resets the shared server and pins its clock, so rules, bookings and silenced users do not leak
// into the next test, and the booking dates below stay in the future.
beforeEach(() => control.reset({ now: '2026-12-21T08:05:00Z' }))

const socketOf = (user: string) => openSocket(url, control.session(user))
const ping = { messages: [{ actionStr: 'ping', transMap: { apiVersion: 1 } }] }

test('responds to every frame, and reports malformed or unknown requests as unexpected', async () => {
  const { received, send } = await socketOf('ada')
  send(ping)
  send('{broken')
  // No source exists for "tea", so this one gets a failure reply of its own, unlike the broken
  // JSON, which has no request to answer and yields an empty frame.
  send({ messages: [{ actionStr: 'retrieve', dataType: 'tea', transMap: { transId: 't-1', apiVersion: 1 } }] })
  await expect.poll(() => received.length).toBe(3)
  expect(received.slice(0, 2)).toEqual(['{"replies":[]}', '{"replies":[]}'])
  expect(JSON.parse(received[2]!)).toMatchObject({
    replies: [{ dataType: 'tea', actionStr: 'RETRIEVE_FAIL', transMap: { transId: 't-1' } }],
  })
  expect(control.unexpected()).toEqual([
    expect.stringContaining('{broken'),
    expect.stringContaining('stream tea retrieve'),
  ])
})

test('rejects a socket without a session, and closes it when the session expires', async () => {
  await expect(openSocket(url, null)).rejects.toThrow('403')
  const { received } = await socketOf('ada')
  control.expireSession('ada')
  await expect.poll(() => received).toEqual(['closed 1008'])
})

test('control methods silence, resume and drop the sockets of one user', async () => {
  const ada = await socketOf('ada')
  const bo = await socketOf('bo')
  control.silence(true, 'ada')
  // Reaches bo only. Waiting for bo's copy shows that the push went out while ada was silenced.
  control.push('lost')
  ada.send(ping)
  await expect.poll(() => bo.received).toEqual(['lost'])
  control.silence(false, 'ada')
  control.push('hello', 'ada')
  // Without a code the socket is terminated with no closing handshake, which the client sees as
  // 1006.
  control.dropSockets('ada')
  await expect.poll(() => ada.received).toEqual(['hello', 'closed 1006'])
  control.dropSockets('bo', 1012)
  await expect.poll(() => bo.received).toEqual(['lost', 'closed 1012'])
})

test('labels each data set with its params, and pushes until the last subscription ends', async () => {
  control.pushDelay(0)
  control.freeze(true)
  const { request, pushes } = await socketOf('ada')
  const floor = { floorId: 'fhq3', subscribe: true }
  const name = { hashableMap: { floorId: 'fhq3' } }
  expect((await request('room', 'retrieve', floor)).responseMap).toMatchObject(name)
  // A second subscription to the same data. The single unsubscribe below must leave one in place,
  // so subscriptions are counted and not just switched on and off.
  await request('room', 'retrieve', floor)
  await request('desk', 'retrieve', { floorId: 'fhq4' })

  // The params come in another order than in the retrieve and must still match the same
  // subscription.
  await request('room', 'unsubscribe', { subscribe: true, floorId: 'fhq3' })
  // A desk on the other floor, whose data was retrieved without subscribing, so no push may
  // follow.
  control.book('bo', 'd-hq-4-1', '2026-12-22T08:00:00Z', '2026-12-22T09:00:00Z')
  control.book('bo', 'zr-hq-3-2', '2026-12-22T08:00:00Z', '2026-12-22T09:00:00Z')
  await expect
    .poll(() => pushes)
    .toMatchObject([{ actionStr: 'PATCH', responseMap: { ...name, entries: [{ id: 'zr-hq-3-2' }] } }])

  await request('room', 'unsubscribe', floor)
  control.book('bo', 'zr-hq-3-2', '2026-12-23T08:00:00Z', '2026-12-23T09:00:00Z')
  // A full round trip after the booking gives a stray push time to show up before the count.
  await request('room', 'retrieve')
  expect(pushes).toHaveLength(1)
})

test('stream rules make a request fail, get no response, or respond late', async () => {
  const { request, received } = await socketOf('ada')
  const favorite = { entries: [{ itemType: 'location', itemId: 'za-hq-3-1', locationId: 'za-hq-3-1', x: 1, y: 1 }] }
  const count = async () => ((await request('favorites', 'retrieve')).responseMap.entries as unknown[]).length
  // The three rules match the same requests and are used up one at a time, in the order they were
  // added.
  control.stream({ dataType: 'favorites', actionStr: 'create', fail: { errorType: 'FULL' } })
  control.stream({ dataType: 'favorites', actionStr: 'create', silent: true })
  control.stream({ dataType: 'favorites', actionStr: 'create', as: 'KEPT', delay: 30 })
  expect(await request('favorites', 'create', favorite)).toMatchObject({
    actionStr: 'CREATE_FAIL',
    responseMap: { errorType: 'FULL' },
  })
  // Not awaited, because this promise never settles: the rule suppresses the reply.
  void request('favorites', 'create', favorite)
  expect(await count()).toBe(3)
  const late = request('favorites', 'create', favorite)
  // The delay holds back only the reply. The favorite exists already, so the count has risen from
  // 3 to 4 while the answer is still pending.
  expect(await count()).toBe(4)
  expect((await late).actionStr).toBe('KEPT')
  // The suppressed and the delayed request were each answered at once with an empty frame.
  expect(received.filter(text => text === '{"replies":[]}')).toHaveLength(2)
})
