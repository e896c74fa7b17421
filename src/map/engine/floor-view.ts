import * as L from 'leaflet'
import 'leaflet/dist/leaflet.css'
import { inject, onUnmounted, provide, readonly, ref, type InjectionKey } from 'vue'
import type { XY } from '../../base/records/common'
import { paneLevels, type PaneName } from './panes'

/** At this zoom one floor pixel is one screen pixel. Each zoom level below it halves the plan. */
export const MAX_ZOOM = 3
/** Floor pixels per Leaflet map unit. */
const UNIT = 2 ** MAX_ZOOM
/** In screen pixels. */
const TILE_SIZE = 512
/** At this zoom a few tiles show the whole plan. They stand in for closer tiles that fail to load. */
const SPARE_ZOOM = 1

export const toLatLng = ({ x, y }: XY) => L.latLng(-y / UNIT, x / UNIT)
export const toFloorPoint = ({ lat, lng }: L.LatLngLiteral): XY => ({ x: UNIT * lng, y: -UNIT * lat })

// A drag shorter than this many pixels is a tap.
L.Draggable.mergeOptions({ clickTolerance: 8 })

/** Exposes private Leaflet members. Check them when upgrading the pinned Leaflet version. */
type LeafletMap = L.Map & {
  _getBoundsCenterZoom(bounds: L.LatLngBounds, options: L.FitBoundsOptions): { center: L.LatLng; zoom: number }
  _getNewPixelOrigin(center: L.LatLng, zoom: number): XY
  _onZoomTransitionEnd(): void
}

/** Whether the user has asked the system for less motion. */
const prefersReducedMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

interface ViewOptions {
  /** Zoom levels snap to multiples of this step. */
  zoomSnap: number
  /** The names of the zoom buttons. */
  zoomInTitle: string
  zoomOutTitle: string
}

/** In screen pixels. */
export type Margin = Record<'top' | 'right' | 'bottom' | 'left', number>

const toPadding = ({ top, right, bottom, left }: Margin): L.FitBoundsOptions => ({
  paddingTopLeft: [left, top],
  paddingBottomRight: [right, bottom],
})

interface PinOptions {
  pane: PaneName
  onTap?: (() => void) | undefined
  /** Makes the pin draggable. */
  onDrop?: ((at: XY) => void) | undefined
}

/** Pans, zooms and shows the tiles of a floor plan. All points are in floor pixels unless stated otherwise. */
export class FloorView {
  /** Detached until `floor-canvas` mounts it. */
  readonly element = document.createElement('div')
  readonly #map: LeafletMap
  readonly #zoom = ref(0)
  /** The zoom level. It changes when a zoom ends, not during the gesture. */
  readonly zoom = readonly(this.#zoom)
  #tiles: L.TileLayer | undefined
  #planBounds: L.LatLngBounds | undefined

  constructor({ zoomSnap, zoomInTitle, zoomOutTitle }: ViewOptions) {
    const map = (this.#map = L.map(this.element, {
      crs: L.CRS.Simple,
      center: [0, 0],
      zoom: 0,
      minZoom: 0,
      maxZoom: MAX_ZOOM,
      zoomSnap,
      zoomDelta: 0.5,
      zoomAnimationThreshold: 2,
      maxBoundsViscosity: 1,
      fadeAnimation: false,
      zoomAnimation: !prefersReducedMotion(),
      attributionControl: false,
      zoomControl: false,
      trackResize: false,
    }) as LeafletMap)
    L.control.zoom({ position: 'bottomleft', zoomInTitle, zoomOutTitle }).addTo(map)
    // Keyboard users zoom with the + and - keys while the map has the focus.
    for (const button of this.element.querySelectorAll('a')) button.tabIndex = -1
    for (const [name, level] of Object.entries(paneLevels)) map.createPane(`${name}Pane`).style.zIndex = String(level)
    map.on('zoomend', () => {
      this.#zoom.value = map.getZoom()
      this.#limitPanning()
    })
  }

  /** Replaces the plan and jumps to a view of it. `tilesUrl` contains the placeholders {z}, {x} and {y}. */
  showPlan(tilesUrl: string, size: XY, view: { center: XY; zoom: number }) {
    this.#tiles?.remove()
    this.#map.setMaxBounds(undefined)
    const bounds = (this.#planBounds = L.latLngBounds(toLatLng({ x: 0, y: 0 }), toLatLng(size)))
    this.setView(view.center, { zoom: view.zoom })
    this.#limitPanning()
    this.#tiles = L.tileLayer(tilesUrl, { bounds, tileSize: TILE_SIZE, maxZoom: MAX_ZOOM, noWrap: true })
      .on('tileerror', error => showSpareTile(tilesUrl, error))
      .addTo(this.#map)
  }

  setView(center: XY, { zoom, animate = false }: { zoom?: number; animate?: boolean } = {}) {
    this.#endZoom()
    this.#map.setView(toLatLng(center), zoom, { animate: animate && !prefersReducedMotion() })
  }

  /** Shows all points. */
  fit(points: readonly XY[], margin: Margin, options?: { maxZoom: number; animate: boolean }) {
    this.#endZoom()
    this.#map.fitBounds(L.latLngBounds(points.map(toLatLng)), {
      ...toPadding(margin),
      ...(prefersReducedMotion() && { animate: false }),
      ...options,
    })
  }

  /** Pans by as little as brings a point inside the margin. If the margin is too large, its bottom and right count. */
  reveal(point: XY, { top, right, bottom, left }: Margin) {
    const { x, y } = this.toScreen(point)
    const size = this.getSize()
    const offset = {
      x: x - Math.min(Math.max(x, left), size.x - right),
      y: y - Math.min(Math.max(y, top), size.y - bottom),
    }
    if (Math.hypot(offset.x, offset.y) > 1) this.panBy(offset, false)
  }

  /**
   * Loads the tiles that `fit` would show of a plan, and the spare ones, so that the browser has them if the network is
   * lost.
   */
  preload(tilesUrl: string, size: XY, points: readonly XY[], margin: Margin, maxZoom: number) {
    const map = this.#map
    const target = map._getBoundsCenterZoom(L.latLngBounds(points.map(toLatLng)), { ...toPadding(margin), maxZoom })
    const z = Math.round(target.zoom)
    const center = map.project(target.center, z)
    const half = map.getSize().multiplyBy(map.getZoomScale(z, target.zoom) / 2)
    const load = (zoom: number, from: L.Point, to: L.Point) => {
      const first = from.divideBy(TILE_SIZE).floor()
      const last = to.divideBy(TILE_SIZE).floor()
      const end = map.project(toLatLng(size), zoom).divideBy(TILE_SIZE).ceil()
      for (let x = Math.max(first.x, 0); x <= Math.min(last.x, end.x - 1); x++)
        for (let y = Math.max(first.y, 0); y <= Math.min(last.y, end.y - 1); y++)
          new Image().src = L.Util.template(tilesUrl, { x, y, z: zoom })
    }
    for (let zoom = 0; zoom <= SPARE_ZOOM; zoom++) load(zoom, L.point(0, 0), map.project(toLatLng(size), zoom))
    load(z, center.subtract(half), center.add(half))
  }

  /**
   * Widens the panning limit until the next zoom if needed, so that a popup at the plan's edge can come into view.
   * @param offset screen pixels
   */
  panBy(offset: XY, animate = !prefersReducedMotion()) {
    const map = this.#map
    const shift = L.point(offset)
    const corners = [shift, shift.add(map.getSize())].map(corner => map.containerPointToLatLng(corner))
    if (map.options.maxBounds) map.setMaxBounds(L.latLngBounds(corners).extend(map.options.maxBounds))
    map.panBy(shift, { animate })
  }

  /** Calls back once no pan or zoom animation is running. Returns a function that cancels the call. */
  whenSettled(callback: () => void): () => void {
    const isMoving = () => this.#map.getContainer().querySelector('.leaflet-pan-anim, .leaflet-zoom-anim')
    const check = () => (isMoving() ? void (frame = requestAnimationFrame(check)) : callback())
    // Leaflet starts a requested zoom animation in the next frame.
    let frame = requestAnimationFrame(check)
    return () => cancelAnimationFrame(frame)
  }

  /** The view's size in screen pixels. */
  getSize = (): XY => this.#map.getSize()
  /** Screen pixels from the view's top left corner. */
  toScreen = (at: XY): XY => this.#map.latLngToContainerPoint(toLatLng(at))
  /** Call it when the element's size has changed. */
  resize = () => void this.#map.invalidateSize()

  /** Adds a listener for taps on the plan. Of a double click only the first click is a tap; the second zooms. */
  onTap(listener: (at: XY, isTouch: boolean) => void) {
    // Not every browser gives the click itself a pointer type.
    let isTouch = false
    this.element.addEventListener('pointerdown', ({ pointerType }) => (isTouch = pointerType === 'touch'), true)
    this.#map.on('click', ({ latlng, originalEvent }) => {
      if (originalEvent.detail < 2) listener(toFloorPoint(latlng), isTouch)
    })
  }

  /** Adds a listener for the start of every drag and every zoom. */
  onDragOrZoom(listener: () => void) {
    this.#map.on('dragstart zoomstart', listener)
  }

  /** Lays an SVG in floor pixels over the plan. Returns a function that removes it. */
  addSheet(svg: SVGSVGElement, size: XY, pane: PaneName): () => void {
    this.#map.getPane(`${pane}Pane`)!.append(svg)
    const stopTracking = trackZoom(this.#map, svg, size)
    return () => {
      stopTracking()
      svg.remove()
    }
  }

  /** Anchors an element's top left corner at a point. */
  addPin(html: HTMLElement, at: XY, { pane, onTap, onDrop }: PinOptions) {
    const marker = L.marker(toLatLng(at), {
      icon: L.divIcon({ html, className: '', iconSize: [0, 0] }),
      pane: `${pane}Pane`,
      keyboard: false,
      interactive: Boolean(onTap ?? onDrop),
      draggable: Boolean(onDrop),
    }).addTo(this.#map)
    if (!marker.options.interactive) {
      // Otherwise a press on a popup would also tap or drag the map.
      L.DomEvent.disableClickPropagation(html)
      L.DomEvent.disableScrollPropagation(html)
    }
    // The second click of a double click on the plan can hit a pin that the first click has moved there.
    marker.on('click', ({ originalEvent }) => originalEvent.detail < 2 && onTap?.())
    // Deferred past the click that ends a drag: Leaflet swallows that click only while the pin is still draggable.
    marker.on('dragend', () => setTimeout(() => onDrop?.(toFloorPoint(marker.getLatLng()))))
    return {
      moveTo: (to: XY) => void marker.setLatLng(toLatLng(to)),
      setDraggable: (isDraggable: boolean) => void marker.dragging?.[isDraggable ? 'enable' : 'disable'](),
      remove: () => void marker.remove(),
    }
  }

  remove() {
    this.#endZoom()
    this.#map.remove()
  }

  /** During a zoom animation Leaflet ignores `setView`, and `remove` throws. */
  #endZoom() {
    this.#map._onZoomTransitionEnd()
  }

  /** The further the view is zoomed out, the further the plan may be dragged aside. */
  #limitPanning() {
    this.#map.setMaxBounds(this.#planBounds?.pad(0.1 + 0.1 * (MAX_ZOOM - this.#map.getZoom()) ** 2))
  }
}

/** Shows the matching part of a spare tile in place of a tile that failed to load. Leaflet then waits for it again. */
function showSpareTile(tilesUrl: string, { tile, coords: { x, y, z } }: L.TileErrorEvent) {
  const parts = 2 ** (z - SPARE_ZOOM)
  if (parts <= 1 || tile.style.clipPath) return
  const left = (x % parts) * TILE_SIZE
  const top = (y % parts) * TILE_SIZE
  const size = parts * TILE_SIZE
  Object.assign(tile.style, {
    width: `${size}px`,
    height: `${size}px`,
    margin: `${-top}px 0 0 ${-left}px`,
    clipPath: `inset(${top}px ${size - left - TILE_SIZE}px ${size - top - TILE_SIZE}px ${left}px)`,
  })
  tile.src = L.Util.template(tilesUrl, { x: Math.floor(x / parts), y: Math.floor(y / parts), z: SPARE_ZOOM })
}

/** Keeps an SVG in floor pixels aligned with the plan. It is only scaled during a zoom, and laid out afterwards. */
function trackZoom(map: LeafletMap, svg: SVGSVGElement, size: XY) {
  let laidOutAt = MAX_ZOOM
  function move(zoom = map.getZoom(), { x, y }: XY = map.getPixelOrigin()) {
    svg.style.transform = `translate(${-x}px, ${-y}px) scale(${2 ** (zoom - laidOutAt)})`
  }
  function layOut() {
    laidOutAt = map.getZoom()
    const scale = 2 ** (laidOutAt - MAX_ZOOM)
    Object.assign(svg.style, { width: `${size.x * scale}px`, height: `${size.y * scale}px` })
    move()
  }
  const handlers: L.LeafletEventHandlerFnMap = {
    zoom: () => move(),
    zoomanim: ({ zoom, center }) => move(zoom, map._getNewPixelOrigin(center, zoom)),
    zoomend: layOut,
    viewreset: layOut,
  }
  svg.setAttribute('viewBox', `0 0 ${size.x} ${size.y}`)
  svg.classList.add('leaflet-zoom-animated', 'floor-sheet')
  layOut()
  map.on(handlers)
  return () => void map.off(handlers)
}

const viewKey: InjectionKey<FloorView> = Symbol('floorView')

/** Creates a view for the life of the calling component. Its descendants get the view from `useFloorView`. */
export function provideFloorView(options: ViewOptions): FloorView {
  const view = new FloorView(options)
  provide(viewKey, view)
  onUnmounted(() => view.remove())
  return view
}

export const useFloorView = () => inject(viewKey)!
