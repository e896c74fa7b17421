import { autoUpdate, computePosition, flip, offset, shift, size, type Placement } from '@floating-ui/dom'
import { watch } from 'vue'
import { onDocumentClick } from '../directives/on-click-elsewhere'
import './float-bubble.css'

const GAP = 10
const EDGE = 8
/** In pixels. The minimum distance between the arrow and the bubble's rounded corners. */
const CORNER = 18

async function place(anchor: Element, bubble: HTMLElement, placement: Placement) {
  const { x, y, ...result } = await computePosition(anchor, bubble, {
    placement,
    strategy: 'fixed',
    middleware: [
      offset(GAP),
      flip({ padding: EDGE }),
      shift({ padding: EDGE }),
      size({
        padding: EDGE,
        apply: ({ availableHeight }) => bubble.style.setProperty('--room', `${Math.max(availableHeight, 120)}px`),
      }),
      {
        name: 'pointer',
        fn: ({ x, y, rects: { reference, floating } }) => ({
          data: {
            x: Math.min(Math.max(reference.x + reference.width / 2 - x, CORNER), floating.width - CORNER),
            y: Math.min(Math.max(reference.y + reference.height / 2 - y, CORNER), floating.height - CORNER),
          },
        }),
      },
    ],
  })
  const pointer = result.middlewareData['pointer'] as { x: number; y: number }
  bubble.dataset['side'] = result.placement.split('-')[0]
  Object.assign(bubble.style, { left: `${x}px`, top: `${y}px` })
  bubble.style.setProperty('--pointer-x', `${pointer.x}px`)
  bubble.style.setProperty('--pointer-y', `${pointer.y}px`)
}

/**
 * Positions a "float-bubble" element beside its anchor and inside the window while both exist. Calls `close` on a click
 * anywhere.
 */
export function useFloat(
  anchor: () => Element | null | undefined,
  bubble: () => HTMLElement | null,
  placement: () => Placement,
  close: (click: MouseEvent) => void,
) {
  watch(
    [anchor, bubble, placement],
    ([anchor, bubble, placement], _, onCleanup) => {
      if (!anchor || !bubble) return
      const update = () => void place(anchor, bubble, placement)
      const cleanups = [autoUpdate(anchor, bubble, update), onDocumentClick(close)]
      // On a page that slides in, the "fixed" bubble is placed relative to the page, and later relative to the window.
      document.addEventListener('transitionend', update)
      cleanups.push(() => document.removeEventListener('transitionend', update))
      onCleanup(() => cleanups.forEach(cleanup => cleanup()))
    },
    { flush: 'post' },
  )
}
