import { h, type FunctionalComponent, type VNodeChild } from 'vue'
import { fillPlaceholders } from '../../base/translator'

/** Some texts close a paragraph with `<p/>`. */
const markup = /<(span|b|strong|em|p|small)(?: class=["']([\w -]+)["'])?>(.*?)<(?:\/\1|\1\/)>|<\/?br ?\/?>/gs

type Params = Readonly<Record<string, unknown>>

function render(text: string, params?: Params): VNodeChild[] {
  const tags = [...text.matchAll(markup)]
  const plain = (start: number, end?: number) => fillPlaceholders(text.slice(start, end), params)
  return [
    plain(0, tags[0]?.index),
    ...tags.flatMap(({ 0: whole, 1: tag, 2: className, 3: content = '', index }, position) => [
      tag ? h(tag, className ? { class: className } : {}, render(content, params)) : h('br'),
      plain(index + whole.length, tags[position + 1]?.index),
    ]),
  ]
}

/**
 * Renders one of the app's own translated texts with its simple markup as elements; any other markup shows as text.
 * Pass placeholder values as `params`, not to `t()`, so that a value is never read as markup.
 */
export const MarkedText: FunctionalComponent<{ text: string; params?: Params }> = ({ text, params }) =>
  render(text, params)
MarkedText.props = ['text', 'params']

/** Wraps each placeholder of a translated text in bold markup, for `MarkedText`. */
export const withBoldValues = (text: string) => text.replace(/\{[^{}]*\}/g, '<b>$&</b>')
