/*
 * Checks that timers follow the Clock's own time in one long scenario, where later steps rely on
 * timers left over from earlier ones.
 */
import { expect, test } from 'vitest'
import { Clock } from './clock'

test('timers fire in order at their due time as the clock advances, and wait while it is frozen', async () => {
  const clock = new Clock()
  clock.freeze(true)
  clock.set('2026-12-21T09:00:00Z')
  const start = clock.now()
  const rang: [string, number][] = []
  const ring = (name: string) => () => void rang.push([name, clock.now() - start])
  clock.after(3000, ring('last'))
  clock.after(1000, () => {
    ring('first')()
    clock.after(1000, ring('between'))
  })
  // The second pair of parentheses calls the returned cancel function at once.
  clock.after(1500, ring('called off'))()
  clock.advance(2999)
  expect(rang).toEqual([
    ['first', 1000],
    ['between', 2000],
  ])
  // Unlike advance, set jumps straight to the new time, so the timer due at 3000 sees 60,000.
  clock.set(start + 60_000)
  expect(rang.at(-1)).toEqual(['last', 60_000])

  clock.after(20, ring('by itself'))
  // Real time passes here, but the frozen clock must not ring.
  await new Promise(resolve => setTimeout(resolve, 40))
  expect(rang).toHaveLength(3)
  clock.freeze(false)
  await expect.poll(() => rang.length).toBe(4)
})
