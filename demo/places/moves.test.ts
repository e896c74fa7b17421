/*
 * Moves a user through ten zones over HTTP while a socket subscription receives the recent places,
 * then checks the order, length and campus filter of the list.
 */
import { expect, test } from 'vitest'
import type { Recent } from '../../src/base/records/stream'
import { openSocket } from '../stream/test-socket'
import { json, openDemo } from '../test-client'

const { url, control, send } = await openDemo()

test('keeps the ten most recent places without duplicates, and filters them by campus', async () => {
  const socket = await openSocket(url, control.session('ada'))
  await socket.request('recent_locations', 'retrieve', { subscribe: true })
  // Ten distinct zones, 8 + 1 + 1, fill the list completely, so entries the user had before cannot
  // affect the expected order or length.
  const moves = [
    ...[1, 2, 3, 4, 5, 6, 7, 8].map(n => `hq/zone/id:za-hq-4-${n}`),
    'bay/zone/id:za-bay-2-1',
    'hq/zone/id:za-hq-3-5',
  ]
  for (const place of moves) {
    const { status } = await send('ada', `POST /building/${place}/`, json({ coord_x: 300, coord_y: 400 }))
    expect(status).toBe(200)
  }
  const idsOf = (entries: unknown) => (entries as Recent[]).map(({ locationId }) => locationId)
  const latest = ['za-hq-3-5', 'za-bay-2-1', 'za-hq-4-8']
  // Pushes arrive separately from the POST replies, so this polls until the last push shows the
  // final move first.
  await expect.poll(() => idsOf(socket.pushes.at(-1)?.responseMap.entries ?? []).slice(0, 3)).toEqual(latest)
  expect(idsOf(socket.pushes.at(-1)!.responseMap.entries)).toHaveLength(10)
  const onCampus = await socket.request('recent_locations', 'retrieve', { campus_id: 'b-park' })
  expect(idsOf(onCampus.responseMap.entries)).toEqual(expect.not.arrayContaining(['za-bay-2-1']))
})
