import { focusable, tabbable } from 'tabbable'
import type { Directive } from 'vue'

interface Hold {
  /** Traps the focus and makes the rest of the page inert (default). If false, the element is only focused. */
  modal?: boolean
  /** If false, a non-modal element leaves the focus where it is. */
  takesFocus?: boolean
  /** A higher layer keeps the focus even if a lower one opens later. Stacked dialogs use 1, queued dialogs 2. */
  layer?: number
}

/** The mounted elements that use the directive, topmost first. */
let holders: (Required<Pick<Hold, 'modal' | 'layer'>> & { element: HTMLElement })[] = []
/** The previously focused elements to restore the focus to, most recent first. */
let focusHistory: HTMLElement[] = []
let inertElements: Element[] = []
const changes = new WeakMap<HTMLElement, MutationObserver>()

/** Holds the focus while the element is mounted, then restores it, in whatever order overlapping holders close. */
export const vHoldFocus: Directive<HTMLElement, Hold | undefined> = {
  mounted(element, { value }) {
    const { modal = true, takesFocus = true, layer = 0 } = value ?? {}
    const active = document.activeElement
    if (active instanceof HTMLElement && active !== document.body)
      focusHistory = [active, ...focusHistory.filter(each => each !== active)]
    const below = holders.findIndex(holder => holder.layer <= layer)
    holders.splice(below < 0 ? holders.length : below, 0, { element, modal, layer })
    if (modal) element.addEventListener('keydown', keepTabInside)
    changes.set(element, refocusOnReplace(element))
    // Waits until the other elements of this render have been mounted or unmounted.
    queueMicrotask(() => updateFocus(modal || !takesFocus ? undefined : element))
  },

  beforeUnmount(element, { value }) {
    changes.get(element)?.disconnect()
    holders = holders.filter(holder => holder.element !== element)
    focusHistory = focusHistory.filter(each => !element.contains(each))
    const active = document.activeElement
    const hasFocus = active instanceof HTMLElement && element.contains(active)
    // The element may stay in the DOM during its leave transition.
    if (hasFocus) active.blur()
    if (hasFocus || value?.modal !== false) queueMicrotask(() => updateFocus())
    else if (!holders.length) focusHistory = []
  },
}

/** The element of the topmost open dialog or overlay. */
export const topModalElement = () => holders.find(({ modal }) => modal)?.element

/** Updates `inert`, then focuses the requested element if allowed, or restores the focus if it was lost. */
function updateFocus(requested?: HTMLElement) {
  const holder = topModalElement()
  const within = (element: Element) => !holder || holder.contains(element)
  makeInertExcept(holder)

  const active = document.activeElement
  const isLost = !active || active === document.body || !within(active)
  if (requested && within(requested) && !isBusy(active)) requested.focus()
  else if (isLost) {
    const first = holder ? [focusable(holder)[0], holder] : [document.querySelector<HTMLElement>('main')]
    // Tries each candidate in turn, because detached and inert elements cannot be focused.
    ;[...focusHistory.filter(within), ...first].some(element => {
      element?.focus({ preventScroll: true })
      return document.activeElement === element
    })
  }
  // Keeps the history if nothing could be focused, as happens behind a dialog that is still loading.
  if (!holders.length && document.activeElement !== document.body) focusHistory = []
}

/** Whether the user is typing or navigating a menu; a toast must not take the focus then. */
const isBusy = (element: Element | null) =>
  element?.matches('input, textarea, select, [contenteditable], [role^=menuitem]')

/** When the focused child is replaced, for example by the next step of a dialog, focuses the new content. */
function refocusOnReplace(element: HTMLElement) {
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

function makeInertExcept(holder: Element | undefined) {
  for (const element of inertElements) element.removeAttribute('inert')
  inertElements = []
  for (let inside = holder; inside?.parentElement && inside !== document.body; inside = inside.parentElement)
    inertElements.push(
      ...[...inside.parentElement.children].filter(each => each !== inside && !each.hasAttribute('inert')),
    )
  for (const element of inertElements) element.setAttribute('inert', '')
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
