import type { Directive } from 'vue'

/** Focuses a non-modal sheet when it opens, and returns the focus to the page if the sheet closes while it has it. */
export const vTakeFocus: Directive<HTMLElement> = {
  mounted: sheet => sheet.focus({ preventScroll: true }),
  beforeUnmount(sheet) {
    if (sheet.contains(document.activeElement)) document.querySelector('main')?.focus({ preventScroll: true })
  },
}
