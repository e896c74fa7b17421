/** In pixels. How far a pointer must move to count as a pan instead of a tap. */
const SLOP = 8

interface PanHandlers {
  start: () => void
  /** `distance` is in pixels from where the pointer went down; negative means left. */
  move: (distance: number) => void
  end: (distance: number) => void
}

/**
 * Returns pointer event handlers that detect a horizontal drag. Vertical scrolling is left to the browser. The element
 * needs `touch-action: pan-y`.
 */
export function horizontalPan({ start, move, end }: PanHandlers) {
  let down: PointerEvent | undefined
  let isPanning = false

  function finish(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId) return
    if (isPanning) end(event.type === 'pointercancel' ? 0 : event.clientX - down.clientX)
    down = undefined
    isPanning = false
  }
  return {
    pointerdown(event: PointerEvent) {
      if (event.isPrimary && event.button === 0) down = event
    },
    pointermove(event: PointerEvent) {
      if (event.pointerId !== down?.pointerId) return
      // A mouse may have been released elsewhere.
      if (!event.buttons) return void (down = undefined)
      const [x, y] = [event.clientX - down.clientX, event.clientY - down.clientY]
      if (!isPanning) {
        if (Math.abs(x) < SLOP || Math.abs(x) < Math.abs(y)) return
        isPanning = true
        ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
        start()
      }
      move(x)
    },
    pointerup: finish,
    pointercancel: finish,
  }
}
