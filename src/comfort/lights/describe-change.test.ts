/*
 * Tests the sentence about the last light change, for today, yesterday and older dates, with and
 * without a duration. The markup in the name must come through as plain text.
 */
import { expect, test } from 'vitest'
import { describeChange } from './describe-change'

const today = new Date().setHours(9, 5)
const yesterday = new Date(today).setDate(new Date(today).getDate() - 1)

// 63 minutes are 10.5 tenths of an hour, which round up to 1.1 hours.
test.each([
  [today, 90, /^ at 0?9:05\sAM for 1\.5 hours\.$/],
  [today, 63, / for 1\.1 hours\.$/],
  [today, 60, / for 1 hour\.$/],
  [today, undefined, /^ at 0?9:05\sAM\.$/],
  [yesterday, 45, /^ yesterday for 45 minutes\.$/],
  [new Date(2026, 0, 15).getTime(), 1, /^ on 1\/15\/26 for 1 minute\.$/],
])('describes a change made at %i for %s minutes', (createdAt, duration, when) => {
  const entry = { createdAt, name: 'Ada <b> Moss', firstName: 'Ada', level: 'low', ...(duration ? { duration } : {}) }
  expect(describeChange(entry)).toEqual({
    before: 'Ada <b> M. changed the lights to ',
    level: 'low',
    after: expect.stringMatching(when) as string,
  })
})
