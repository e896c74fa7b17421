import type { Directive } from 'vue'
import { afterNextPaint } from './after-next-paint'

/** Focuses a non-modal sheet when it opens. If the sheet is still focused when it closes, focuses the page. */
export const vTakeFocus: Directive<HTMLElement> = {
  // Focusing forces a layout, which would delay the sheet's first frame.
  mounted: sheet =>
    afterNextPaint(() => sheet.contains(document.activeElement) || sheet.focus({ preventScroll: true })),
  beforeUnmount(sheet) {
    if (sheet.contains(document.activeElement)) document.querySelector('main')?.focus({ preventScroll: true })
  },
}
