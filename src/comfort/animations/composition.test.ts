/*
 * Checks the timing of animations: `stateAt` gives an element's position at a time, and `timeAt`
 * folds the elapsed time into the composition's loop.
 */
import { expect, test } from 'vitest'
import { stateAt, timeAt, type StageElement } from './composition'

const picture = () => null
const dot: StageElement = {
  picture,
  runs: [
    [
      100,
      500,
      [
        [0, 0],
        [30, 0],
        [30, 10],
      ],
    ],
    [
      900,
      1000,
      [
        [50, 50],
        [60, 50],
      ],
    ],
  ],
}
const balloon: StageElement = {
  picture,
  x: 7,
  y: [
    [100, 200, 80, 40, 'easeOutQuad'],
    [300, 400, 10, 20],
    [500, 500, 90, 95],
  ],
}

// The first path has legs of 30 and 10 units. At 450 ms, 87.5% of the 40 units are covered: 35, so
// 5 units beyond the corner. The tween from 500 to 500 must count as finished at once, or it would
// divide 0 by 0.
test.each([
  ['waits at the start of its path', dot, 0, 0, 0],
  ['covers the legs of its path at one speed', dot, 300, 20, 0],
  ['turns the corner', dot, 450, 30, 5],
  ['rests at the end of its last run', dot, 899, 30, 10],
  ['starts its next run', dot, 950, 55, 50],
  ['shows the first value before it changes', balloon, 0, 7, 80],
  ['eases', balloon, 150, 7, 50],
  ['holds the last value until the next change', balloon, 299, 7, 40],
  ['jumps to where the next change begins', balloon, 300, 7, 10],
  ['changes at once', balloon, 500, 7, 95],
])('an element %s', (_, element, time, x, y) => {
  expect(stateAt(element, time)).toMatchObject({ x, y })
})

// The loop lasts 900 - 300 = 600 ms, so 2200 ms maps to 300 + 1300 % 600 = 400.
test.each([
  [{ end: 900, repeatsFrom: 300 }, [0, 899, 900, 1499, 1500, 2200], [0, 899, 300, 899, 300, 400]],
  [{ end: 900 }, [0, 899, 900, 5000], [0, 899, 900, 900]],
])('a composition of %j repeats or holds its end', (lengths, elapsed, times) => {
  expect(elapsed.map(time => timeAt({ elements: [], stillTime: 0, ...lengths }, time))).toEqual(times)
})
