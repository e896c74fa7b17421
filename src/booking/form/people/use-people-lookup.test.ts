/*
 * Checks the typing pause and the guard against stale responses, using a fake clock and searches
 * answered by hand.
 */
import { expect, onTestFinished, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { usePeopleLookup, type Person } from './use-people-lookup'

test('searches once per pause in typing, and ignores the response to an older search', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const respond = new Map<string, (people: Person[]) => void>()
  const search = (text: string) => new Promise<Person[]>(resolve => respond.set(text, resolve))
  const { searchInput, people } = effectScope().run(() => usePeopleLookup(search))!

  searchInput.value = 'an'
  // One millisecond short of the pause, so the next input restarts the timer and 'an' is never
  // searched.
  await vi.advanceTimersByTimeAsync(299)
  searchInput.value = 'ann'
  await vi.advanceTimersByTimeAsync(300)
  expect([...respond.keys()]).toEqual(['', 'ann'])

  const ann = { id: '1', name: 'Ann Lee', email: 'ann@birch.test' }
  // Answered in reverse order: without the guard, the late empty list would replace Ann.
  respond.get('ann')!([ann])
  respond.get('')!([])
  await vi.runAllTimersAsync()
  expect(people.value).toEqual([ann])
})
