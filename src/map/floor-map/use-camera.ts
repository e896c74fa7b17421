import { inject, onMounted, provide, watch, type InjectionKey, type Ref } from 'vue'
import type { XY } from '../../base/records/common'
import { useApp } from '../../data/app/app-store'
import type { Floor } from '../../data/buildings/location-data'
import { toTilesPath } from '../../data/place/tiles-path'
import { MAX_ZOOM, type FloorView, type Margin } from '../engine/floor-view'
import { getPixelSize } from '../layers/sizes'

/** The zoom at which the user's own floor opens. */
const OWN_FLOOR_ZOOM = 1.5
/** The closest zoom at which a route is fitted. */
const ROUTE_ZOOM = 2.5

/** In screen pixels. It keeps pins clear of the controls at the top and on the left, and of a low drawer. */
const FIT_MARGIN = { top: 180, right: 70, bottom: 130, left: 80 }

/** The zoom at which any other floor opens. */
export const startZoom = ({ x, y }: XY) => (x > 4000 || y > 3500 ? 0 : 1)

export interface KioskOptions {
  /** The start zoom that the URL asks for. */
  zoom: string | undefined
}

export function kioskStartZoom(plan: XY, { zoom }: KioskOptions): number {
  const requested = zoom?.trim() ? Number(zoom) : NaN
  return requested >= 0 && requested <= MAX_ZOOM ? requested : startZoom(plan) + 1
}

/** Clamps the centre `at` so that the plan fills the view, apart from the margins that the controls cover. */
function fillView(at: XY, plan: XY, view: XY): XY {
  const clamp = (axis: 'x' | 'y', margin: number) => {
    const inset = Math.min((view[axis] / 2 - margin) * getPixelSize(OWN_FLOOR_ZOOM), plan[axis] / 2)
    return Math.min(Math.max(at[axis], inset), plan[axis] - inset)
  }
  return { x: clamp('x', FIT_MARGIN.left), y: clamp('y', FIT_MARGIN.top) }
}

/** @param ownPoint where the user is, if that is on this floor */
function createCamera(
  view: FloorView,
  floor: Readonly<Ref<Floor>>,
  ownPoint: Readonly<Ref<XY | undefined>>,
  kiosk?: KioskOptions,
) {
  const getTilesPath = ({ buildingShortname, name, space_id: spaceId } = floor.value) =>
    toTilesPath(buildingShortname, name, spaceId)

  function getOverview() {
    const size = floor.value.mapDimensions
    return { center: { x: size.x / 2, y: size.y / 2 }, zoom: kiosk ? kioskStartZoom(size, kiosk) : startZoom(size) }
  }

  function showFloor() {
    const size = floor.value.mapDimensions
    const start = ownPoint.value
      ? { center: fillView(ownPoint.value, size, view.getSize()), zoom: OWN_FLOOR_ZOOM }
      : getOverview()
    view.showPlan(useApp().serverURL + getTilesPath(), size, start)
  }
  onMounted(showFloor)
  watch(() => getTilesPath(), showFloor)

  return {
    centerOn: (at: XY) => view.setView(at),
    /** Moves to a point, one zoom level closer than the floor opens. */
    zoomTo: (at: XY) => view.setView(at, { zoom: startZoom(floor.value.mapDimensions) + 1, animate: true }),
    returnToStart() {
      const { center, zoom } = getOverview()
      view.setView(center, { zoom, animate: true })
    },
    closeUp: (at: XY) => view.setView(at, { zoom: MAX_ZOOM, animate: true }),
    fit: (points: readonly XY[]) => view.fit(points, FIT_MARGIN),
    fitRoute(points: readonly XY[], margin: Margin) {
      // The directions panel changes height with the route, and Leaflet has not measured the new size yet.
      view.resize()
      view.fit(points, margin, { maxZoom: ROUTE_ZOOM, animate: false })
      // On a low screen the whole route can be too long even at the lowest zoom.
      view.reveal(points.at(-1)!, margin)
    },
    /** Loads what `fitRoute` would show of another floor. */
    preloadRoute: (other: Floor, points: readonly XY[], margin: Margin) =>
      view.preload(useApp().serverURL + getTilesPath(other), other.mapDimensions, points, margin, ROUTE_ZOOM),
    /** @param offset screen pixels; positive values move the plan left and up */
    panBy: (offset: XY) => view.panBy(offset),
  }
}

export type Camera = ReturnType<typeof createCamera>
const cameraKey: InjectionKey<Camera> = Symbol('camera')

/** Shows each floor's plan, and is the only code that moves the view. Descendants get it from `useCamera`. */
export function provideCamera(...args: Parameters<typeof createCamera>): Camera {
  const camera = createCamera(...args)
  provide(cameraKey, camera)
  return camera
}

export const useCamera = () => inject(cameraKey)!
