/*
 * Checks that replace accepts snake case, camel case, a single record or undefined, and skips
 * entries that are null or have no string name.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { usePastActivity } from './past-activity-store'

const vote = { createdAt: 1, firstName: 'Ada', name: 'Ada Moss', type: 'toohot' }
const lights = { createdAt: 2, firstName: 'Bo', name: 'Bo Reed', level: 'high', duration: 60 }

// An empty type is left out, and an empty level takes its duration with it.
test.each([
  [
    [{ created_at: 1, first_name: 'Ada', name: 'Ada Moss', type: 'toohot' }, null, { ...vote, name: null }, lights],
    [vote, lights],
  ],
  [{ created_at: 2, first_name: 'Bo', name: 'Bo Reed', type: '', level_name: 'high', duration: 60 }, [lights]],
  [[{ ...vote, level: '', duration: 60 }], [vote]],
  [undefined, []],
])('normalizes past activity from each server format: %j', (entries, list) => {
  setActivePinia(createPinia())
  usePastActivity().replace(entries)
  expect(usePastActivity().list).toEqual(list)
})
