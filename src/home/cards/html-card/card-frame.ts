import { onBeforeUnmount, ref, shallowRef, watchEffect } from 'vue'
import { usePhone } from '../../../base/phone'
import type { HomeCard } from '../../../base/records/cards'
import { useCleanMarkup } from '../../../kit/text/clean-markup'

export type HtmlCard = Extract<HomeCard, { kind: 'html' }>

/** Writes what the card says into the page of its frame, which gets as high as that. */
export function useCardFrame(card: () => HtmlCard, clicked: (event: MouseEvent) => void) {
  const markup = useCleanMarkup(() => card().content)
  const content = shallowRef<HTMLElement>()
  const height = ref('')
  let observer: ResizeObserver | undefined

  watchEffect(() => {
    if (!content.value || markup.value === undefined) return
    content.value.innerHTML = markup.value
    observer?.observe(content.value.ownerDocument.documentElement)
  })

  function begin({ currentTarget }: Event) {
    const frame = currentTarget as HTMLIFrameElement
    const page = frame.contentDocument
    if (!page?.defaultView) return
    const element = page.createElement('div')
    element.id = `content-${card().id}`
    page.body.classList.toggle('disable-selection', usePhone().isMobileApp)
    page.body.append(element)
    page.addEventListener('click', clicked)

    observer?.disconnect()
    observer = new page.defaultView.ResizeObserver(() => {
      // Content as high as its window would grow with it for ever: while it is measured, the window has no height.
      frame.style.height = '0'
      height.value = `${element.offsetTop + element.scrollHeight}px`
      frame.style.height = ''
    })
    content.value = element
  }
  onBeforeUnmount(() => observer?.disconnect())

  return { height, begin }
}
