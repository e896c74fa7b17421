import type { Directive, DirectiveBinding } from 'vue'
import { topModalElement } from './hold-focus'

type Binding = DirectiveBinding<boolean | undefined, 'escape'>

/** What the back button does with each open element that uses the directive, in the order of their opening. */
const actions = new Map<HTMLElement, () => void>()

const pressEscape = (element: HTMLElement) =>
  element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))

function update(element: HTMLElement, { value: isOpen = true, modifiers }: Pick<Binding, 'value' | 'modifiers'>) {
  actions.delete(element)
  if (isOpen) actions.set(element, () => (modifiers.escape ? pressEscape(element) : element.click()))
}

/**
 * Marks the control that the phone's back button clicks while its dialog, sheet or overlay is open. With `.escape` it
 * marks a menu that the button closes as the Escape key does. The value tells whether a lasting element is open.
 */
export const vBackControl: Directive<HTMLElement, boolean | undefined, 'escape'> = {
  mounted: update,
  updated: (element, binding) => void (binding.value === binding.oldValue || update(element, binding)),
  beforeUnmount: element => void actions.delete(element),
}

/**
 * Lets the phone's back button close the topmost menu, dialog, sheet or overlay. Uses its last back control, or sends
 * Escape if there is none; an overlay that ignores both stays open. Returns false if nothing is open.
 */
export function pressBackControl(): boolean {
  const overlay = topModalElement()
  const control = [...actions.keys()].filter(element => !overlay || overlay.contains(element)).at(-1)
  if (control) actions.get(control)!()
  else if (overlay) pressEscape(overlay)
  return Boolean(overlay ?? control)
}
