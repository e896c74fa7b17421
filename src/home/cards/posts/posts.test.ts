/*
 * Tests which posts are kept for display and how their time reads, relative to a fixed current
 * time.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { formatPostTime, readYammer } from './posts'

test('keeps the first three posts that have a text or an attachment', () => {
  // The empty post and the null entry are dropped before counting, so 'b' still fits and 'c' is
  // the fourth.
  const posts = [{ text: '' }, { text: 'a' }, { text: null, hasAttachment: true }, null, { text: 'b' }, { text: 'c' }]
  expect(readYammer({ content: { posts } } as unknown as HomeCard).posts.map(({ text }) => text)).toEqual([
    'a',
    '',
    'b',
  ])
})

// `\s` also matches the narrow no-break space that some versions of `Intl` put before PM.
test.each([
  ['2026-12-21T14:05', /^Today, 2:05\sPM$/],
  ['2026-12-20T23:59', /^Dec 20, 11:59\sPM$/],
  ['unknown', /^$/],
])('on December 21, a post from %s reads %s', (time, expected) => {
  expect(formatPostTime(Date.parse(time), Date.parse('2026-12-21T15:00'))).toMatch(expected)
})
