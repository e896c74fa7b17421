import { onBeforeUnmount, ref, shallowRef, watch, type ShallowRef } from 'vue'
import type { HomeCard } from '../../../base/records/cards'
import { createQuestions } from '../../../base/late-answers'
import { useApp } from '../../../data/app/app-store'
import { toCardPage } from './card-page'

export type HtmlCard = Extract<HomeCard, { kind: 'html' }>

/** A page for what the card says, and a frame that is as high as its page. */
export function useCardFrame(
  card: () => HtmlCard,
  frame: Readonly<ShallowRef<HTMLIFrameElement | null>>,
  clicked: (event: MouseEvent) => void,
) {
  const page = shallowRef<string>()
  const height = ref('')
  const newPage = createQuestions()
  let observer: ResizeObserver | undefined

  watch(
    () => card().content,
    async markup => {
      const isNewest = newPage()
      const written = await toCardPage(card().id, markup, useApp().isMobileApp)
      if (isNewest()) page.value = written
    },
    { immediate: true },
  )

  function begin() {
    observer?.disconnect()
    const { defaultView, documentElement } = frame.value?.contentDocument ?? {}
    if (!defaultView || !documentElement) return
    defaultView.addEventListener('click', clicked)
    observer = new defaultView.ResizeObserver(() => (height.value = `${documentElement.offsetHeight}px`))
    observer.observe(documentElement)
  }
  onBeforeUnmount(() => observer?.disconnect())

  return { page, height, begin }
}
