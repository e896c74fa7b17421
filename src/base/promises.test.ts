/*
 * Tests waiting for reactive data and sharing concurrent requests. Counting getter reads reveals a
 * leftover watcher, and collecting each request's callbacks lets the test settle them in a chosen
 * order.
 */
import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { dataWhenAvailable, promiseCollapser } from './promises'

test('dataWhenAvailable resolves after the caller’s scope has stopped, and then stops watching', async () => {
  const data = ref('')
  let reads = 0
  const available = dataWhenAvailable(() => {
    reads++
    return data.value
  })
  const callerScope = effectScope()
  // Running inside the scope matters: a watcher that belonged to it would stop with it, and
  // `waiting` would never resolve.
  const waiting = callerScope.run(available)
  callerScope.stop()
  data.value = 'first'
  expect(await waiting).toBe('first')
  expect(await available()).toBe('first')

  const readsBefore = reads
  data.value = 'second'
  await nextTick()
  expect(reads).toBe(readsBefore)
})

test('concurrent calls share one request, and an override also resolves the older calls', async () => {
  const requests: { respond(text: string): void; fail(): void }[] = []
  const fetchZone = promiseCollapser<string, string>(() => ({
    overrideIf: zone => zone === 'changed',
    promise: zone => {
      // Throws before anything is pushed, so the request after "broken" has index 3.
      if (zone === 'broken') throw new Error(zone)
      return new Promise((respond, reject) => requests.push({ respond, fail: () => reject(new Error('no answer')) }))
    },
  }))

  const shared = [fetchZone('a'), fetchZone('a'), fetchZone('a')]
  expect(requests).toHaveLength(1)
  const changed = fetchZone('changed')
  const forced = fetchZone('a', true)
  expect(requests).toHaveLength(3)
  requests[0]?.respond('oldest')
  requests[1]?.respond('older')
  requests[2]?.respond('newest')
  // Three shared calls plus two overrides make five. Both older requests were marked as
  // overridden, so their own answers are dropped for the latest override's.
  expect(await Promise.all([...shared, changed, forced])).toEqual(Array(5).fill('newest'))

  // A request that rejects or throws synchronously does not block the next one.
  await expect(fetchZone('broken')).rejects.toThrow('broken')
  const failing = fetchZone('a')
  requests[3]?.fail()
  await expect(failing).rejects.toThrow('no answer')
  const next = fetchZone('a')
  requests[4]?.respond('again')
  expect(await next).toBe('again')
})
