import type { Directive } from 'vue'
import { topModalElement } from './hold-focus'

/** The mounted elements that use the directive, in the order of their mounting. */
const controls = new Set<HTMLElement>()

/** Marks the control that the phone's back button clicks while its dialog, sheet or overlay is open. */
export const vBackControl: Directive<HTMLElement> = {
  mounted: element => void controls.add(element),
  beforeUnmount: element => void controls.delete(element),
}

/**
 * Lets the phone's back button close the topmost dialog, sheet or overlay. Clicks its last back control, or sends Escape
 * if there is none; an overlay that ignores both stays open. Returns false if nothing is open.
 */
export function pressBackControl(): boolean {
  const overlay = topModalElement()
  const control = [...controls].filter(element => !overlay || overlay.contains(element)).at(-1)
  if (control) control.click()
  else overlay?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', bubbles: true }))
  return Boolean(overlay ?? control)
}
