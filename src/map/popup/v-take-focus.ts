import type { Directive } from 'vue'
import { useSearch } from '../../data/search/search-store'
import { afterNextPaint } from './after-next-paint'

/**
 * Focusing forces a layout, which would delay the sheet's first frame. An open search panel keeps the focus, and would
 * close without it.
 */
const takeFocus = (sheet: HTMLElement) =>
  afterNextPaint(() => {
    if (!useSearch().params.q && !sheet.contains(document.activeElement)) sheet.focus({ preventScroll: true })
  })

/**
 * Focuses a non-modal sheet when it opens, and again whenever the directive's value changes. If the sheet is still
 * focused when it closes, focuses the page.
 */
export const vTakeFocus: Directive<HTMLElement, unknown> = {
  mounted: takeFocus,
  updated(sheet, { value, oldValue }) {
    if (value !== oldValue) takeFocus(sheet)
  },
  beforeUnmount(sheet) {
    if (sheet.contains(document.activeElement)) document.querySelector('main')?.focus({ preventScroll: true })
  },
}
