import { focusable, tabbable } from 'tabbable'
import type { Directive } from 'vue'
import { ignoreEarlyInput, restartNoticeTime } from './early-input'

interface Hold {
  /** Traps the focus and makes the rest of the page inert (default). If false, the element is only focused. */
  modal?: boolean
  /** If false, a non-modal element leaves the focus where it is. */
  takesFocus?: boolean
  /** A higher layer keeps the focus even if a lower one opens later. Stacked dialogs use 1, queued dialogs 2. */
  layer?: number
  /** For a dialog that the user did not open: it ignores input meant for the page, and never focuses a button itself. */
  opensByItself?: boolean
}

/** The mounted elements that use the directive, topmost first. */
let holders: (Required<Omit<Hold, 'takesFocus'>> & { element: HTMLElement })[] = []
/** The topmost open dialog or overlay at the last update. */
let inView: HTMLElement | undefined
/** The previously focused elements to restore the focus to, most recent first. */
let focusHistory: HTMLElement[] = []
let inertElements: Element[] = []
const changes = new WeakMap<HTMLElement, MutationObserver>()
const FIELDS = 'input, textarea, select, [contenteditable]'

/** Holds the focus while the element is mounted, then restores it, in whatever order overlapping holders close. */
export const vHoldFocus: Directive<HTMLElement, Hold | undefined> = {
  mounted(element, { value }) {
    const { modal = true, takesFocus = true, layer = 0, opensByItself = false } = value ?? {}
    const active = document.activeElement
    if (active instanceof HTMLElement && active !== document.body)
      focusHistory = [active, ...focusHistory.filter(each => each !== active)]
    const below = holders.findIndex(holder => holder.layer <= layer)
    holders.splice(below < 0 ? holders.length : below, 0, { element, modal, layer, opensByItself })
    if (opensByItself) ignoreEarlyInput(element)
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

const topModal = () => holders.find(({ modal }) => modal)

/** The element of the topmost open dialog or overlay. */
export const topModalElement = () => topModal()?.element

/** Updates `inert`, then focuses the requested element if allowed, or restores the focus if it was lost. */
function updateFocus(requested?: HTMLElement) {
  const holder = topModalElement()
  const within = (element: Element) => !holder || holder.contains(element)
  makeInertExcept(holder)
  if (holder !== inView) restartNoticeTime()
  inView = holder

  const active = document.activeElement
  const isLost = !active || active === document.body || !within(active)
  if (requested && within(requested) && !isBusy(active)) requested.focus()
  else if (isLost) {
    // Tries each candidate in turn, because detached and inert elements cannot be focused.
    focusCandidates().some(element => {
      element?.focus({ preventScroll: true })
      return document.activeElement === element
    })
  }
  // Keeps the history if nothing could be focused, as happens behind a dialog that is still loading.
  if (!holders.length && document.activeElement !== document.body) focusHistory = []
}

/** The elements to focus, best first. */
function focusCandidates() {
  const top = topModal()
  if (!top) return [...focusHistory, document.querySelector<HTMLElement>('main')]
  const { element: holder, opensByItself } = top
  const previous = opensByItself ? [] : focusHistory.filter(element => holder.contains(element))
  // If a dialog itself has the focus, the user was typing when it opened, and may not have noticed it yet.
  const isTyping = focusHistory[0]?.matches(`${FIELDS}, [role=dialog]`)
  if (!opensByItself && !isTyping) return [...previous, focusable(holder)[0], holder]
  // If a button had the focus, the next space that the user types would press it.
  const dialog = holder.querySelector<HTMLElement>('[role=dialog]') ?? holder
  dialog.tabIndex = -1
  return [...previous, dialog]
}

/** Whether the user is typing or navigating a menu; a toast must not take the focus then. */
const isBusy = (element: Element | null) => element?.matches(`${FIELDS}, [role^=menuitem]`)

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
  // The dialog itself may have the focus, which Shift+Tab would move out of it.
  const isBeforeStops = event.shiftKey && edge && active?.contains(edge)
  if (stops.length && active !== edge && !isBeforeStops) return
  event.preventDefault()
  next?.focus()
}
