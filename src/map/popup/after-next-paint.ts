/** Calls back once the browser has painted the next frame. */
export function afterNextPaint(callback: () => void) {
  requestAnimationFrame(() => setTimeout(callback))
}
