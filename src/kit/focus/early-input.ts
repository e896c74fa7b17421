/** In ms. The time that people need to notice a dialog that opens by itself. */
const NOTICE_TIME = 700

/** When the topmost dialog came into view. Those below it cannot receive input. */
let inViewSince = Infinity

/**
 * Call this when another dialog, or another prompt in the same dialog, comes into view. Its time starts once it has been
 * drawn, which takes up to a second on a slow phone, and does not happen while the page is hidden.
 */
export function restartNoticeTime() {
  inViewSince = Infinity
  requestAnimationFrame(() => requestAnimationFrame(() => (inViewSince = performance.now())))
}

/**
 * Lets a dialog ignore taps and keys until it has been in view for 700 ms, because they are meant for the page that it
 * has just covered. What counts is when the finger touched the screen or the key was pressed, not when it was released.
 */
export function ignoreEarlyInput(dialog: HTMLElement) {
  /** Undefined until the pointer is pressed inside the dialog. The phone's back button and screen readers only click. */
  let pointerDownAt: number | undefined
  let keyDownAt = 0

  function ignoreIfEarly(event: Event, startedAt: number) {
    if (startedAt >= inViewSince + NOTICE_TIME) return
    event.preventDefault()
    event.stopPropagation()
  }
  function onMouse(event: MouseEvent) {
    ignoreIfEarly(event, (event.detail && pointerDownAt) || event.timeStamp)
    if (event.type === 'click') pointerDownAt = undefined
  }
  function onKeyDown(event: KeyboardEvent) {
    if (!event.repeat) keyDownAt = event.timeStamp
    ignoreIfEarly(event, keyDownAt)
  }
  dialog.addEventListener('pointerdown', ({ timeStamp }) => (pointerDownAt = timeStamp), true)
  // A mouse press would focus a button, which the next space would then press.
  dialog.addEventListener('mousedown', onMouse, true)
  dialog.addEventListener('click', onMouse, true)
  dialog.addEventListener('keydown', onKeyDown, true)
}
