import { expect, test } from 'vitest'
import { cleanMarkup } from './clean-markup'

test.each([
  ['<b>Open</b> until 8 <a href="/x">more</a>', '<b>Open</b> until 8 <a href="/x">more</a>'],
  ['a<script>alert(1)</script><img src="x" onerror="alert(1)">', 'a<img src="x">'],
  ['<a href="javascript:alert(1)">x</a><style>* { display: none }</style>', '<a>x</a>'],
  ['<form action="https://evil.test"><p>Password</p></form>', '<p>Password</p>'],
])('%s becomes %s', async (markup, clean) => expect(await cleanMarkup(markup)).toBe(clean))
