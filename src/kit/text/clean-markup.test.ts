/*
 * Compares sanitized markup with exact strings, covering what is removed as well as what must
 * survive.
 */
import { expect, test } from 'vitest'
import { cleanMarkup } from './clean-markup'

// In the fourth row the form's paragraph goes too, because forms are removed with their contents;
// only "Open" is left. The `ride:` link stays because unknown protocols are allowed.
test.each([
  ['<b>Open</b> until 8 <a href="/x">more</a>', '<b>Open</b> until 8 <a href="/x">more</a>'],
  ['a<script>alert(1)</script><img src="x" onerror="alert(1)">', 'a<img src="x">'],
  ['<a href="javascript:alert(1)">x</a><style>* { display: none }</style>', '<a>x</a>'],
  ['<form action="https://evil.test"><p>Password</p><input></form>Open', 'Open'],
  [
    '<a href="ride://now" data-fallback="https://ride.test" style="color: red">Ride</a>',
    '<a href="ride://now" data-fallback="https://ride.test" style="color: red">Ride</a>',
  ],
  [
    '<svg viewBox="0 0 9 9"><style>*{}</style><path d="M1 1h7" onload="x()"></path></svg>',
    '<svg viewBox="0 0 9 9"><path d="M1 1h7"></path></svg>',
  ],
])('%s becomes %s', async (markup, clean) => expect(await cleanMarkup(markup)).toBe(clean))

// The style sheet comes first on purpose: without `FORCE_BODY` the parser would move it to the
// head and lose it.
test('keeps a leading style sheet if styles are allowed', async () => {
  const markup = '<style>.note { display: none }</style><p class="note">Draft</p>'
  expect(await cleanMarkup(markup, { allowStyles: true })).toBe(markup)
})
