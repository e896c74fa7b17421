import { onBeforeUnmount, ref, shallowRef, watchEffect } from 'vue'
import { usePhone } from '../../../base/phone'
import type { HomeCard } from '../../../base/records/cards'
import { useCleanMarkup } from '../../../kit/text/clean-markup'

export type HtmlCard = Extract<HomeCard, { kind: 'html' }>

/** Renders the card's sanitized HTML into its iframe, and tracks the content's height for sizing the iframe. */
export function useCardFrame(card: () => HtmlCard, onClick: (event: MouseEvent) => void) {
  const markup = useCleanMarkup(() => card().content ?? '', { allowStyles: true })
  const content = shallowRef<HTMLElement>()
  const height = ref('')
  let observer: ResizeObserver | undefined

  watchEffect(() => {
    if (!content.value || markup.value === undefined) return
    content.value.innerHTML = markup.value
    observer?.observe(content.value.ownerDocument.documentElement)
  })

  function onFrameLoad({ currentTarget }: Event) {
    const frame = currentTarget as HTMLIFrameElement
    const page = frame.contentDocument
    if (!page?.defaultView) return
    const element = page.createElement('div')
    element.id = `content-${card().id}`
    page.body.classList.toggle('disable-selection', usePhone().isMobileApp)
    page.body.append(element)
    page.addEventListener('click', onClick)

    observer?.disconnect()
    observer = new page.defaultView.ResizeObserver(() => {
      // Collapses the iframe while measuring; content sized to the viewport would otherwise grow without end.
      frame.style.height = '0'
      height.value = `${element.offsetTop + element.scrollHeight}px`
      frame.style.height = ''
    })
    content.value = element
  }
  onBeforeUnmount(() => observer?.disconnect())

  return { height, onFrameLoad }
}
