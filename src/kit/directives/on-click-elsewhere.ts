import type { Directive, DirectiveBinding } from 'vue'

type Handler = (event: MouseEvent) => void

const noop = () => {}

/** Hears clicks and taps anywhere on the page, except the one that is under way. The result ends it. */
export function onDocumentClick(handler: Handler, capture = false): () => void {
  const begun = performance.now()
  const listener = (event: MouseEvent) => event.timeStamp >= begun && handler(event)
  document.addEventListener('click', listener, capture)
  // iPhones tell of a tap on plain text only where something inside the body listens.
  for (const child of document.body.children) child.addEventListener('click', noop)
  return () => document.removeEventListener('click', listener, capture)
}

const endings = new WeakMap<HTMLElement, () => void>()

function start(element: HTMLElement, { value, modifiers }: DirectiveBinding<Handler, 'bubble'>) {
  const listener = (event: MouseEvent) => !element.contains(event.target as Node) && value(event)
  endings.set(element, onDocumentClick(listener, !modifiers.bubble))
}

/**
 * Hears every click and tap outside the element before whatever is clicked does; with `.bubble` after it, and only
 * what that lets through.
 */
export const vOnClickElsewhere: Directive<HTMLElement, Handler, 'bubble'> = {
  mounted: start,
  updated(element, binding) {
    if (binding.value === binding.oldValue) return
    endings.get(element)?.()
    start(element, binding)
  },
  beforeUnmount: element => endings.get(element)?.(),
}
