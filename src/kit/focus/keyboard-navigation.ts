import type { Directive } from 'vue'

interface Navigation {
  /** What opens the list; it carries `aria-expanded`. */
  parentElementSelector: string
  /** The list, inside the element that has the directive. Its items need ids. */
  listContainerSelector: string
  activeClass: string
}

const endings = new WeakMap<HTMLElement, () => void>()

/** The arrow keys mark the items of an open list one by one; `aria-activedescendant` names the one that Enter means. */
export const vKeyboardNavigation: Directive<HTMLElement, Navigation> = {
  mounted(element, { value }) {
    const start = setTimeout(() => endings.set(element, navigate(element, value)))
    endings.set(element, () => clearTimeout(start))
  },
  beforeUnmount: element => endings.get(element)?.(),
}

function navigate(element: HTMLElement, { parentElementSelector, listContainerSelector, activeClass }: Navigation) {
  const parent = document.querySelector(parentElementSelector)
  const list = element.querySelector(listContainerSelector)
  if (!parent || !list) {
    const missing = parent ? listContainerSelector : parentElementSelector
    console.error(`Could not find object through the given query selector "${missing}"`)
    return () => {}
  }

  let marked: Element | undefined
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
    const items = [...list!.children]
    const index = items.indexOf(marked!)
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
