import { focusable, tabbable } from 'tabbable'
import type { Directive } from 'vue'

interface Hold {
  /** The focus stays inside and nothing else can be reached; without it, the element only takes the focus. */
  modal?: boolean
  /** A higher layer keeps the focus, also from what opens later below it: dialogs have 1, those of the queue 2. */
  layer?: number
}

/** What holds the focus now, the topmost first. */
let holders: (Required<Hold> & { element: HTMLElement })[] = []
/** Where the focus was each time something took it, the latest first. */
let trail: HTMLElement[] = []
let shutOut: Element[] = []
const changes = new WeakMap<HTMLElement, MutationObserver>()

/** Holds the focus while the element is on the page; then it goes back to where it was, whoever else came and went. */
export const vHoldFocus: Directive<HTMLElement, Hold | undefined> = {
  mounted(element, { value }) {
    const { modal = true, layer = 0 } = value ?? {}
    const active = document.activeElement
    if (active instanceof HTMLElement && active !== document.body)
      trail = [active, ...trail.filter(each => each !== active)]
    const below = holders.findIndex(holder => holder.layer <= layer)
    holders.splice(below < 0 ? holders.length : below, 0, { element, modal, layer })
    if (modal) element.addEventListener('keydown', keepTabInside)
    changes.set(element, followChanges(element))
    // Whatever else comes and goes with this element has then done so.
    queueMicrotask(() => settle(modal ? undefined : element))
  },

  beforeUnmount(element, { value }) {
    changes.get(element)?.disconnect()
    holders = holders.filter(holder => holder.element !== element)
    trail = trail.filter(each => !element.contains(each))
    const active = document.activeElement
    const hasFocus = active instanceof HTMLElement && element.contains(active)
    // The element may stay a moment longer, while it fades.
    if (hasFocus) active.blur()
    if (hasFocus || value?.modal !== false) queueMicrotask(() => settle())
    else if (!holders.length) trail = []
  },
}

/** Puts the focus where it belongs, unless it is there. */
function settle(wanting?: HTMLElement) {
  const holder = holders.find(({ modal }) => modal)?.element
  const within = (element: Element) => !holder || holder.contains(element)
  shutOutAllBut(holder)

  const active = document.activeElement
  const isLost = !active || active === document.body || !within(active)
  if (wanting && within(wanting) && !isBusy(active)) wanting.focus()
  else if (isLost) {
    const first = holder ? [focusable(holder)[0], holder] : [document.querySelector<HTMLElement>('main')]
    // What has left the page or cannot be reached does not take the focus.
    ;[...trail.filter(within), ...first].some(element => {
      element?.focus({ preventScroll: true })
      return document.activeElement === element
    })
  }
  // Behind a dialog that is still loading, nothing can take the focus yet.
  if (!holders.length && document.activeElement !== document.body) trail = []
}

/** Somebody types or goes through a menu. */
const isBusy = (element: Element | null) =>
  element?.matches('input, textarea, select, [contenteditable], [role^=menuitem]')

/** What had the focus may give way to something else, such as the next question: that has it then. */
function followChanges(element: HTMLElement) {
  let last: Node = element
  element.addEventListener('focusin', ({ target }) => (last = target as Node))
  const observer = new MutationObserver(changes => {
    if (last.isConnected || document.activeElement !== document.body) return
    const added = changes.flatMap(({ addedNodes }) => [...addedNodes]).filter(node => node instanceof Element)
    const stops = [...added, element].flatMap(part => focusable(part, { includeContainer: true }))
    stops[0]?.focus()
  })
  observer.observe(element, { childList: true, subtree: true })
  return observer
}

function shutOutAllBut(holder: Element | undefined) {
  for (const element of shutOut) element.removeAttribute('inert')
  shutOut = []
  for (let inside = holder; inside?.parentElement && inside !== document.body; inside = inside.parentElement)
    shutOut.push(...[...inside.parentElement.children].filter(each => each !== inside && !each.hasAttribute('inert')))
  for (const element of shutOut) element.setAttribute('inert', '')
}

function keepTabInside(event: KeyboardEvent) {
  if (event.key !== 'Tab' || event.defaultPrevented) return
  const holder = event.currentTarget as HTMLElement
  const stops = tabbable(holder)
  const [edge, next] = event.shiftKey ? [stops[0], stops.at(-1)] : [stops.at(-1), stops[0]]
  const active = document.activeElement
  if (stops.length && active !== edge && !(event.shiftKey && active === holder)) return
  event.preventDefault()
  next?.focus()
}
