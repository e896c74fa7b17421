import type { BuildingRecord } from '../../src/base/records/places'
import type { Id, XY } from '../../src/base/records/common'
import type { Box, Way } from './floor-plan'

/** The definition of a building. Its floors, zones, desks and people are generated from it. */
export interface Site {
  record: BuildingRecord
  country: string
  /** The floor width in pixels. 3000 marks a campus, which has a single outdoor floor. */
  width: 4000 | 2280 | 3000
  /** Two wings make the floor twice as deep. The default is one. */
  wings?: number
  /** Per floor. Read it with `deskCountOf`. */
  desks: number
  hasLights: boolean
  /** The building's outline on the campus map. */
  footprint?: Box
  /** Latitude and longitude of the top left corner. */
  corner: [lat: number, lng: number]
  /** The compass bearing of the plan's top edge, in degrees. By default north is up. */
  bearing?: number
  /** The indoor positioning configuration. Without one, the campus's applies. */
  positioning?: { provider: string; api_key: string; location_id?: string }
  /** Added to a floor's number to give its positioning level, so that a level names one floor of the campus. */
  levelOffset?: number
}

const floors = (short: string, numbers: readonly number[]) =>
  Object.fromEntries(numbers.map(n => [`f${short}${n}`, { id: `f${short}${n}`, name: String(n) }]))

const berlin: Omit<BuildingRecord, 'id' | 'shortname' | 'fullname' | 'floors'> = {
  city: 'Berlin',
  tz: 'Europe/Berlin',
  isCampus: false,
  campusBuildingId: 'b-park',
  searchCoworkersInEntireCampus: true,
  dayStart: '08:00:00',
  dayEnd: '19:00:00',
  nonWorkingDays: [6, 7],
  deskReservationStart: '08:00:00',
  deskReservationEnd: '18:00:00',
  deskReservationIncrement: 'daily',
  deskAdvanceBookingPeriod: 14,
  roomAdvanceBookingPeriod: 14,
  checkInStart: 15,
  delegateDeskBooking: true,
  allowWorkspaceReservationVisitors: true,
  portfolio: { id: 'p-birch', minOSVersions: { ios: '15.4', android: '9' }, allowCache: true },
}

const FEET_PER_SITE_PIXEL = 0.5
const FEET_PER_FLOOR_PIXEL = 0.1

/** The main path of the campus. */
export const SITE_PATH: Way = [
  [200, 900],
  [2800, 900],
]
/** The main entrance, on the lowest floor of every building. */
export const ENTRANCE: XY = { x: 2000, y: 2340 }

/** Converts floor coordinates to campus map coordinates, given the building's footprint. */
export function toCampus([left, top]: Box, { x, y }: XY): XY {
  const scale = FEET_PER_FLOOR_PIXEL / FEET_PER_SITE_PIXEL
  return { x: left + scale * x, y: top + scale * y }
}

const SITE_ORIGIN: Site['corner'] = [52.52, 13.405]
/** The footprint of Birch House. Its top left corner is at SITE_ORIGIN; other buildings are located relative to it. */
const HOUSE: Box = [300, 200, 800, 480]

const degreesPerFoot = 0.3048 / 111320
function cornerAt(x: number, y: number): Site['corner'] {
  const [lat, lng] = SITE_ORIGIN
  const degrees = FEET_PER_SITE_PIXEL * degreesPerFoot
  return [lat - (y - HOUSE[1]) * degrees, lng + ((x - HOUSE[0]) * degrees) / Math.cos((lat * Math.PI) / 180)]
}

/** The 3 × 2 affine matrix that converts floor pixels to latitude and longitude. */
export function pixelToLatLng([lat, lng]: Site['corner'], feetPerPixel: number, bearing = 0): number[][] {
  const degrees = feetPerPixel * degreesPerFoot
  const degreesEast = degrees / Math.cos((lat * Math.PI) / 180)
  const [sin, cos] = [Math.sin((bearing * Math.PI) / 180), Math.cos((bearing * Math.PI) / 180)]
  return [
    [-sin * degrees, cos * degreesEast],
    [-cos * degrees, -sin * degreesEast],
    [lat, lng],
  ]
}

/** The top floor of Birch House is packed with 800 desks, to show how the map performs. */
export const deskCountOf = (site: Site, floorId: Id): number => (floorId === 'fhq8' ? 800 : site.desks)

/** Keeps the map alive at any hour. */
const ALWAYS_OPEN = {
  dayStart: '00:00:00',
  dayEnd: '24:00:00',
  nonWorkingDays: [],
  deskReservationStart: '00:00:00',
  deskReservationEnd: '24:00:00',
}

const INFSOFT = { provider: 'INFSOFT', api_key: 'demo', location_id: '1' }

export const sites: readonly Site[] = [
  {
    record: {
      ...berlin,
      id: 'b-park',
      shortname: 'park',
      fullname: 'Birch Park',
      isCampus: true,
      campusBuildingId: null,
      floors: { fparksite: { id: 'fparksite', name: 'Site' } },
    },
    country: 'Germany',
    width: 3000,
    desks: 0,
    hasLights: false,
    corner: cornerAt(0, 0),
    positioning: INFSOFT,
  },
  {
    record: {
      ...berlin,
      id: 'b-hq',
      shortname: 'hq',
      fullname: 'Birch House',
      floors: floors('hq', [1, 2, 3, 4, 5, 6, 7, 8]),
      ...ALWAYS_OPEN,
    },
    country: 'Germany',
    width: 4000,
    desks: 250,
    hasLights: true,
    footprint: HOUSE,
    corner: cornerAt(HOUSE[0], HOUSE[1]),
    positioning: INFSOFT,
  },
  {
    record: {
      ...berlin,
      id: 'b-works',
      shortname: 'works',
      fullname: 'Birch Works',
      floors: floors('works', [1, 2, 3]),
      deskReservationEnd: '20:00:00',
      deskReservationIncrement: 'hourly',
      deskAdvanceBookingPeriod: 1,
      portfolio: { ...berlin.portfolio, customAvailabilityColors: true },
    },
    country: 'Germany',
    width: 2280,
    desks: 100,
    hasLights: false,
    footprint: [1300, 200, 456, 480],
    corner: cornerAt(1300, 200),
    positioning: { provider: 'SIGNIFY', api_key: 'demo-lights' },
    levelOffset: 10,
  },
  {
    record: {
      ...berlin,
      id: 'b-pav',
      shortname: 'pav',
      fullname: 'Birch Pavilion',
      floors: { fpav1: { id: 'fpav1', name: 'Hall & Garden #1' } },
      tutorialEnabled: true,
    },
    country: 'Germany',
    width: 2280,
    desks: 0,
    hasLights: true,
    footprint: [1950, 200, 456, 480],
    corner: cornerAt(1950, 200),
    levelOffset: 20,
  },
  {
    record: {
      ...berlin,
      id: 'b-bay',
      shortname: 'bay',
      fullname: 'Harbor Point',
      city: 'San Francisco',
      tz: 'America/Los_Angeles',
      campusBuildingId: null,
      searchCoworkersInEntireCampus: false,
      floors: floors('bay', [2, 9, 10]),
      deskReservationIncrement: 'hourly',
      allowWorkspaceReservationVisitors: false,
      workspaceReservationCardContent: {
        title: 'Drop-in Seats',
        description: 'Coming in today? Take a seat in the Bayview Lounge.',
      },
      portfolio: { id: 'p-harbor', allowCache: true },
    },
    country: 'United States',
    width: 2280,
    desks: 60,
    hasLights: true,
    corner: [37.79, -122.39],
    bearing: 35,
    positioning: { provider: 'POINTR', api_key: 'demo-harbor' },
  },
  {
    record: {
      ...berlin,
      id: 'b-tower',
      shortname: 'tower',
      fullname: 'Birch Tower',
      campusBuildingId: null,
      searchCoworkersInEntireCampus: false,
      floors: floors('tower', [1]),
      imageUrl: '/media/b-hq.svg',
      ...ALWAYS_OPEN,
    },
    country: 'Germany',
    width: 2280,
    // A long floor, which suits a kiosk screen in portrait.
    wings: 2,
    desks: 256,
    hasLights: false,
    corner: [52.5, 13.45],
  },
]

/** `weekday` 0 is Monday. */
export const isWorkingDay = (buildingId: Id, weekday: number): boolean =>
  !sites.find(({ record }) => record.id === buildingId)!.record.nonWorkingDays.includes(weekday + 1)
