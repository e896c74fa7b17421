import { nextTick, ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { emit } from '../../base/events'
import { dataWhenAvailable } from '../../base/promises'
import type { Id, XY } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { isSameId } from '../../base/utils/id-utils'
import { useLocationData } from '../../data/buildings/location-data-store'
import { LocationChangeError } from '../../data/current/location-change'
import { useLocationNavigation, type LocationTarget } from '../../data/current/location-navigation'
import { CurrentFeature } from '../../data/features/current-feature'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useCurrentFloor } from '../../data/location/current-location-store'
import { useMapRequests } from '../../data/map-requests/map-requests-store'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { trackBuildingChanged } from '../../data/place/place'
import { RESET_PARAMS } from '../../data/search/search-params'
import { useSearch } from '../../data/search/search-store'
import { showErrorToast } from '../../kit/toasts/error-toast'
import type { Hit } from './hit'

/** The label in analytics for a place without a pin. */
const OTHER_LOCATION = 'Location (other)'

const featuresSettled = dataWhenAvailable(() => useCurrentFeatures().status !== RequestStatus.PENDING)

/** The location changes and page navigations that selecting a hit can trigger. */
export function useHitNavigation() {
  const navigation = useLocationNavigation()
  const { changeBuilding } = useService('CurrentLocationService')
  const router = useService('router')
  const search = useSearch()
  const locationData = useLocationData()
  const mapRequests = useMapRequests()

  /**
   * Returns a function that moves the user to the hit. It never rejects: a failure shows an error and gives false. Call
   * this before the panel closes: the analytics event describes the search that found the hit.
   */
  function prepareMove(hit: Hit, method = OTHER_LOCATION) {
    const { term, filter } = search.params
    const fromBuilding = useCurrentBuilding().data.shortname
    const { building: buildingId, buildingShortname, floorName, visname } = hit
    const properties = {
      Location: `${buildingShortname} ${floorName} ${hit.id}`,
      'Location Change Method': method,
      Filter: [...(filter ? [filter] : []), ...Object.keys(search.subfilters)],
      'Search Text': term || null,
    }

    return async (coordinates?: XY) => {
      try {
        const id = hit.hitType === 'desk' ? await findZoneOfDesk(hit) : hit.id
        const target: LocationTarget = { buildingId, buildingShortname, floorName, id, visname, coordinates }
        await navigation.changeLocation(target)
        trackBuildingChanged({ fromBuilding, toBuilding: buildingShortname ?? '' })
        trackEvent('Location Changed', properties)
        return true
      } catch (error) {
        reportRefusedMove(error)
        return false
      }
    }
  }

  /** A desk's zone is only known once its building is the displayed one. */
  async function findZoneOfDesk({ building, floor = '', x = 0, y = 0 }: Hit): Promise<Id | undefined> {
    if (building && !locationData.findFloor(floor)) await changeBuilding(building)
    return locationData.findZoneForDesk({ floorId: floor, x, y })?.zoneID
  }

  /** Only a `LocationChangeError` has a message meant for users. Other errors get the generic toast. */
  function reportRefusedMove(error: unknown) {
    if (!(error instanceof LocationChangeError)) showErrorToast()
    else if (router.includes('app.location')) emit('LocationSearch.changeLocationError', { message: error.message })
    else showErrorToast('locationChangeError', t(error.message))
  }

  /** Resolves to whether the map has opened, also if the server refuses the move. */
  async function changeLocationAndShowOnMap(hit: Hit, coordinates?: XY, method?: string): Promise<boolean> {
    const isNewest = router.beginNavigation()
    const { chosenHours: hours } = search
    mapRequests.searchedDesk = hours && hit.hitType === 'desk' ? { deskId: hit.id, hours } : undefined
    const hasMoved = await prepareMove(hit, method)(coordinates)
    if (!hasMoved) mapRequests.searchedDesk = undefined
    return navigation.transitionToPage('app.location', undefined, isNewest)
  }

  /** Opens the map at a floor without moving the user to a zone. Resolves to whether the floor's building is displayed. */
  async function showFloorOnMap(
    { building, floor, floorName }: Pick<Hit, 'building' | 'floor' | 'floorName'>,
    isNewest = router.beginNavigation(),
  ): Promise<boolean> {
    emit('locationPopup.close')
    if (!(await navigation.transitionToPage('app.location', undefined, isNewest))) return false
    if (floor === useCurrentFloor().id) return true
    if (building) return navigation.changeBuilding(building, floorName)
    if (floorName) await navigation.changeFloor(floorName)
    return true
  }

  /** The building in which the hit is, unless the user is there too. */
  function findOtherBuilding({ building }: Hit): Id | undefined {
    const { id } = useCurrentBuilding().own
    return id && building && !isSameId(building, id) ? building : undefined
  }

  /** While the user moves to the hit's building, "Book" stays in view, although the features are still the old ones. */
  const isMoving = ref(false)

  /** Whether the building takes bookings. The features of another building are unknown until the user is there. */
  const mayBook = (hit: Hit): boolean =>
    isMoving.value ||
    findOtherBuilding(hit) !== undefined ||
    CurrentFeature.get(hit.hitType === 'room' ? 'rooms' : 'desks').hasBuildingAccess()

  /** Opens the hit's booking page and hands it the panel's hours. Resolves to whether the page has opened. */
  async function openBookingPage(screen: ScreenName, hit: Hit, params?: Record<string, unknown>) {
    const { subfilters } = search
    const isNewest = router.beginNavigation()
    const otherBuilding = findOtherBuilding(hit)
    if (otherBuilding) {
      // Until then, the user can still go elsewhere without being moved.
      await router.preload(screen)
      if (!isNewest()) return false
      isMoving.value = true
      await changeBuilding(otherBuilding)
        .then(featuresSettled)
        .finally(() => (isMoving.value = false))
      if (!isNewest()) return false
      if (!mayBook(hit)) {
        showErrorToast()
        return false
      }
    }
    const pageParams = { ...RESET_PARAMS, ...params, itemId: hit.id, floorId: hit.floor }
    if (!(await navigation.transitionToPage(screen, pageParams, isNewest))) return false
    // The booking page registers its event listeners only when it renders.
    await nextTick()
    if (!router.includes(screen)) return false
    emit('passFilterVal', subfilters)
    return true
  }

  return { ...navigation, prepareMove, changeLocationAndShowOnMap, showFloorOnMap, mayBook, openBookingPage }
}

export const trackSeeOnMapButtonClick = (type: Hit['hitType']) => trackEvent('See On Map Button Clicked', { type })
