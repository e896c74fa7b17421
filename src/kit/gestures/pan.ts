/** In pixels. How far a pointer must move to count as a pan instead of a tap. */
const SLOP = 8

type Axis = 'clientX' | 'clientY'

interface PanHandlers {
  start?: () => void
  /** `distance` is in pixels from where the pointer went down; negative means left or up. */
  move?: (distance: number) => void
  end: (distance: number) => void
}

/**
 * Returns pointer event handlers that detect a horizontal drag. Vertical scrolling is left to the browser. The element
 * needs `touch-action: pan-y`.
 */
export const horizontalPan = (handlers: PanHandlers) => detectPan('clientX', 'clientY', handlers)

/** Like `horizontalPan`, for a vertical drag. The element needs `touch-action: pan-x` or `none`. */
export const verticalPan = (handlers: PanHandlers) => detectPan('clientY', 'clientX', handlers)

function detectPan(along: Axis, across: Axis, { start, move, end }: PanHandlers) {
  let down: PointerEvent | undefined
  let isPanning = false

  function finish(event: PointerEvent) {
    if (event.pointerId !== down?.pointerId) return
    if (isPanning) end(event.type === 'pointercancel' ? 0 : event[along] - down[along])
    down = undefined
    isPanning = false
  }
  return {
    pointerdown(event: PointerEvent) {
      if (!event.isPrimary || event.button !== 0) return
      down = event
      preventSelection()
    },
    pointermove(event: PointerEvent) {
      if (event.pointerId !== down?.pointerId) return
      // A mouse may have been released elsewhere.
      if (!event.buttons) return void (down = undefined)
      const [distance, drift] = [event[along] - down[along], event[across] - down[across]]
      if (!isPanning) {
        if (Math.abs(distance) < SLOP || Math.abs(distance) < Math.abs(drift)) return
        isPanning = true
        ;(event.currentTarget as Element).setPointerCapture(event.pointerId)
        start?.()
      }
      move?.(distance)
    },
    pointerup: finish,
    pointercancel: finish,
  }
}

/**
 * Lasts until the pointer goes up. Without it, a mouse that drags out of the element selects the text of the whole page
 * in WebKit, even if the element's own text cannot be selected.
 */
function preventSelection() {
  const press = new AbortController()
  const { signal } = press
  document.addEventListener('selectstart', event => event.preventDefault(), { signal })
  for (const type of ['pointerup', 'pointercancel']) addEventListener(type, () => press.abort(), { signal })
}
