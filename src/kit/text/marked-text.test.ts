/*
 * Checks the HTML that `MarkedText` produces for known tags, unknown tags and placeholder values.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { h } from 'vue'
import { MarkedText } from './marked-text'

// `<b onclick="x">` stays text because the pattern accepts no attribute but `class`; `<p/>` counts
// as a closing tag only after an opening `<p>`.
test.each([
  ['<p>Hi <b>{name}</b></p>', '<p>Hi <b>&lt;b&gt;Ada&lt;/b&gt;</b></p>'],
  ['<p>One<p/><p>Two</p>', '<p>One</p><p>Two</p>'],
  ['Too </br><span class="text-warm">warm</span>', 'Too <br><span class="text-warm">warm</span>'],
  ['<img src="x"> and <b onclick="x">more</b>', '&lt;img src="x"&gt; and &lt;b onclick="x"&gt;more&lt;/b&gt;'],
])('renders %s with known tags as elements and all else as text', (text, html) => {
  const view = mount(() => h('div', h(MarkedText, { text, params: { name: '<b>Ada</b>' } })))
  expect((view.element as Element).innerHTML).toBe(html)
})
