import { h, type FunctionalComponent } from 'vue'

const mark = /<span class="(text-(?:cool|warm|auralo))">(.*?)<\/span>|<\/?br\/?>/g

/** Shows a text of ours with its marked words and line breaks; whatever else it holds are words. */
export const MarkedText: FunctionalComponent<{ text: string }> = ({ text }) => {
  const marks = [...text.matchAll(mark)]
  const ends = marks.map(found => found.index + found[0].length)
  return [
    text.slice(0, marks[0]?.index),
    ...marks.flatMap(([, tone, word], index) => [
      tone ? h('span', { class: tone }, word) : h('br'),
      text.slice(ends[index], marks[index + 1]?.index),
    ]),
  ]
}
MarkedText.props = ['text']
