import { expect, test } from 'vitest'
import { effectScope, nextTick, ref } from 'vue'
import { dataWhenAvailable, promiseCollapser } from './promises'

test('data arrives once it is there, even when the asker is gone', async () => {
  const data = ref('')
  let reads = 0
  const available = dataWhenAvailable(() => {
    reads++
    return data.value
  })
  const asker = effectScope()
  const waiting = asker.run(available)
  asker.stop()
  data.value = 'first'
  expect(await waiting).toBe('first')
  expect(await available()).toBe('first')

  const readsBefore = reads
  data.value = 'second'
  await nextTick()
  expect(reads).toBe(readsBefore)
})

test('calls share one request, and an override answers for the older one', async () => {
  const requests: { answer(text: string): void; fail(): void }[] = []
  const ask = promiseCollapser<string, string>(() => ({
    overrideIf: zone => zone === 'changed',
    promise: zone => {
      if (zone === 'broken') throw new Error(zone)
      return new Promise((answer, reject) => requests.push({ answer, fail: () => reject(new Error('no answer')) }))
    },
  }))

  const shared = [ask('a'), ask('a'), ask('a')]
  expect(requests).toHaveLength(1)
  const changed = ask('changed')
  const forced = ask('a', true)
  expect(requests).toHaveLength(3)
  requests[0]?.answer('oldest')
  requests[1]?.answer('older')
  requests[2]?.answer('newest')
  expect(await Promise.all([...shared, changed, forced])).toEqual(Array(5).fill('newest'))

  // A request that fails, or does not even start, leaves the way free for the next.
  await expect(ask('broken')).rejects.toThrow('broken')
  const failing = ask('a')
  requests[3]?.fail()
  await expect(failing).rejects.toThrow('no answer')
  const next = ask('a')
  requests[4]?.answer('again')
  expect(await next).toBe('again')
})
