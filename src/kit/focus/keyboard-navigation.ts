/*
 * Connects a list to the element that opens it: arrow keys pressed inside the directive's element
 * move a highlight through the list, and any change of `aria-expanded` clears it. The binding is
 * read once, on mount, so later changes to it have no effect.
 */
import type { Directive } from 'vue'

interface Navigation {
  /** Selects the element that opens the list and carries `aria-expanded`. */
  parentElementSelector: string
  /** The list, inside the element that has the directive. Its items need ids. */
  listContainerSelector: string
  activeClass: string
}

/**
 * Holds what unmounting must undo: at first the pending timer, then the observer and the listener.
 */
const cleanups = new WeakMap<HTMLElement, () => void>()

/** Lets the arrow keys highlight the items of an open list. `aria-activedescendant` names the highlighted item. */
export const vKeyboardNavigation: Directive<HTMLElement, Navigation> = {
  mounted(element, { value }) {
    const start = setTimeout(() => cleanups.set(element, navigate(element, value)))
    cleanups.set(element, () => clearTimeout(start))
  },
  beforeUnmount: element => cleanups.get(element)?.(),
}

function navigate(element: HTMLElement, { parentElementSelector, listContainerSelector, activeClass }: Navigation) {
  // The opener may be anywhere in the document, but the list must be inside the element.
  const parent = document.querySelector(parentElementSelector)
  const list = element.querySelector(listContainerSelector)
  if (!parent || !list) {
    const missing = parent ? listContainerSelector : parentElementSelector
    console.error(`Could not find object through the given query selector "${missing}"`)
    return () => {}
  }

  let marked: Element | undefined
  // Without an item this only clears the highlight and empties `aria-activedescendant`.
  function mark(item?: Element) {
    marked?.classList.remove(activeClass)
    marked = item
    marked?.classList.add(activeClass)
    marked?.scrollIntoView({ behavior: 'smooth', block: 'nearest' })
    parent!.setAttribute('aria-activedescendant', item?.id ?? '')
  }

  function move(event: KeyboardEvent) {
    if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
    event.preventDefault()
    // Read anew for each key, so items may come and go while the list is open.
    const items = [...list!.children]
    const index = items.indexOf(marked!)
    // With three items, ArrowDown at index 2 finds no item 3 and takes item 0. ArrowUp at index 0,
    // or at -1 when nothing is highlighted, takes `at(-1)`, the last item.
    mark(event.key === 'ArrowDown' ? (items[index + 1] ?? items[0]) : items.at(index > 0 ? index - 1 : -1))
  }

  const opening = new MutationObserver(() => {
    list.scrollTop = 0
    mark()
  })
  opening.observe(parent, { attributeFilter: ['aria-expanded'] })
  element.addEventListener('keydown', move)
  return () => {
    opening.disconnect()
    element.removeEventListener('keydown', move)
  }
}
