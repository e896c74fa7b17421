import type { Directive, DirectiveBinding } from 'vue'

type Handler = (event: MouseEvent) => void

const noop = () => {}

/**
 * Listens for clicks and taps anywhere on the page, except the one being dispatched now. Returns an unsubscribe
 * function.
 */
export function onDocumentClick(handler: Handler, capture = false): () => void {
  const begun = performance.now()
  const listener = (event: MouseEvent) => event.timeStamp >= begun && handler(event)
  document.addEventListener('click', listener, capture)
  // iOS fires a click for a tap on plain text only if an element inside the body has a click listener.
  for (const child of document.body.children) child.addEventListener('click', noop)
  return () => document.removeEventListener('click', listener, capture)
}

const unsubscribers = new WeakMap<HTMLElement, () => void>()

function start(element: HTMLElement, { value, modifiers }: DirectiveBinding<Handler, 'bubble'>) {
  const listener = (event: MouseEvent) => !element.contains(event.target as Node) && value(event)
  unsubscribers.set(element, onDocumentClick(listener, !modifiers.bubble))
}

/**
 * Calls the handler for every click or tap outside the element, in the capture phase. With `.bubble` it listens in the
 * bubble phase, and so misses clicks whose propagation is stopped.
 */
export const vOnClickElsewhere: Directive<HTMLElement, Handler, 'bubble'> = {
  mounted: start,
  updated(element, binding) {
    if (binding.value === binding.oldValue) return
    unsubscribers.get(element)?.()
    start(element, binding)
  },
  beforeUnmount: element => unsubscribers.get(element)?.(),
}
