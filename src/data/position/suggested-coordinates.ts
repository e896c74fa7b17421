import { usePhone } from '../../base/phone'
import type { Id, XY } from '../../base/records/common'
import { campusDataBuilding } from '../buildings/campus'
import { campusId, getInfsoftFloorMapping } from '../buildings/load-location-data'
import type { Floor } from '../buildings/location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useAppPermissions } from '../device/app-permissions-store'
import { useCurrentFloor } from '../location/current-location-store'
import { useCurrentBuilding } from '../place/current-building-store'
import { isCoveredByPlan, isInRange, positionOnPlan } from './fix-rules'
import { useIndoorPosition } from './indoor-position-store'
import { useSuggestedCoordinates } from './suggested-coordinates-store'

const currentFix = () => useSuggestedCoordinates().fix

function areRadiosOn(): boolean {
  const { bluetoothStatus, locationStatus } = useAppPermissions()
  return Boolean(bluetoothStatus && locationStatus)
}

/** The device's position in the pixels of a floor plan, by default the displayed one. Ignores the fix's level. */
function position(floor: Floor | undefined = useCurrentFloor().data): XY | undefined {
  const fix = currentFix()
  return fix && floor && positionOnPlan(floor, fix.coords)
}

function isBeaconInRange(): boolean {
  const fix = currentFix()
  if (!fix) return false
  return isInRange(fix, {
    provider: useLocationData().firstIndoorPositionSpaceConfig(useCurrentBuilding().own.id)?.provider,
    // The device may be in a neighbouring building, beyond the displayed plan.
    hasPosition: (position() ?? position(findFloorOfLevel(fix.level))) !== undefined,
    isAndroid: usePhone().device.platform === 'Android',
  })
}

/** The positioning level of a floor. */
const getBeaconFloor = (floorId: Id) => getInfsoftFloorMapping()[floorId]

/** The id of the first floor that has this positioning level. */
function getAuraloFloor(level: unknown): Id | undefined {
  return Object.entries(getInfsoftFloorMapping()).find(([, own]) => (own ?? NaN) === level)?.[0]
}

function findFloorOfLevel(level: unknown): Floor | undefined {
  const floorId = getAuraloFloor(level)
  return Object.values(useLocationData().buildings)
    .flatMap(building => building.floors)
    .find(floor => String(floor.id) === floorId)
}

const isOnLevelOf = (floorId: Id): boolean => (getBeaconFloor(floorId) ?? NaN) === currentFix()?.level

/** Whether the device is on this floor. */
const deviceFloor = (floorId: Id | undefined): boolean =>
  floorId !== undefined && areRadiosOn() && isBeaconInRange() && position() !== undefined && isOnLevelOf(floorId)

/** The floor that the device is on, in any building of the campus. Undefined unless the fix is in range. */
const getBeaconFloorData = (): Floor | undefined =>
  isBeaconInRange() ? findFloorOfLevel(currentFix()?.level) : undefined

/** The site plan of the user's campus. */
function getCampusFloorData(): Floor | undefined {
  return useLocationData().findBuilding(campusId() ?? '')?.floors[0]
}

/** Whether the user has chosen the campus itself, and the device is on the displayed plan. */
const isUserOnCampus = (): boolean => useCurrentBuilding().own.isCampus && position() !== undefined

/** Whether the user's building belongs to a campus whose site plan covers the device's position. */
function isCoordsUnderCampus(): boolean {
  const fix = currentFix()
  const site = campusDataBuilding()?.floors[0]
  return Boolean(fix && site && isCoveredByPlan(site, fix.coords))
}

/** The id of the floor that the device is on; outside the buildings, that of the campus's site plan. */
function getUserFloor(): Id | undefined {
  if (!useIndoorPosition().isBeaconsAvailable) return undefined
  if (isBeaconInRange()) return getBeaconFloorData()?.id
  return isUserOnCampus() || isCoordsUnderCampus() ? getCampusFloorData()?.id : undefined
}

/** Where the device is. All functions are reactive. On the web there is never a fix, so all report no position. */
export const SuggestedCoordinates = {
  position,
  isBeaconInRange,
  deviceFloor,
  deviceBuilding: (buildingId: Id): boolean => areRadiosOn() && buildingId === useCurrentBuilding().own.id,
  isUserOnCurrentFloor: () => deviceFloor(useCurrentFloor().id),
  isUserOnCampus,
  isCoordsUnderCampus,
  hasValidPosition: (): boolean =>
    Boolean(useAppPermissions().locationStatus) && (isBeaconInRange() || isUserOnCampus() || isCoordsUnderCampus()),
  getBeaconFloor,
  getAuraloFloor,
  getUserFloor,
  getBeaconFloorData,
  getCampusFloorData,
}
