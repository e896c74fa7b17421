import type { Hms, Id, Polygon, XY } from './common'

/** Response of `/whereami/`: the user's last known location. The fields are missing if there is none yet. */
export interface WhereamiReply {
  lastBuildingId?: Id
  lastZoneId?: Id
}

/** The settings of the building in which the user works. */
export interface BuildingRecord {
  id: Id
  shortname: string
  fullname: string
  city: string
  /** Name of the time zone; empty means the device's own. */
  tz: string
  isCampus: boolean
  campusBuildingId: Id | null
  searchCoworkersInEntireCampus: boolean
  /** In order, lowest first. */
  floors: Record<Id, FloorSummary>
  dayStart: Hms
  dayEnd: Hms
  /** 1 is Monday, 7 is Sunday. */
  nonWorkingDays: number[]
  deskReservationStart: Hms
  deskReservationEnd: Hms
  deskReservationIncrement: 'daily' | 'hourly'
  /** Days. */
  deskAdvanceBookingPeriod: number
  roomAdvanceBookingPeriod: number
  /** How many minutes before a booking's start check-in opens. */
  checkInStart: number
  delegateDeskBooking: boolean
  allowWorkspaceReservationVisitors: boolean
  portfolio: Portfolio
  hideMap?: boolean
  /** Image URLs are paths relative to the server. */
  imageUrl?: string
  brandImageUrl?: string
  brandImageAlt?: string
  brandHeadline?: string
  brandBody?: string
  brandHeader?: string
  brandSubheader?: string
  about?: {
    header?: string
    subheader?: string
    bodyCopy?: string
    footnote?: string
    adtlHeader?: string
    adtlBody?: string
    links?: Partial<Record<'terms' | 'privacy', { text?: string; link?: string }>>
  }
  tutorialEnabled?: boolean
  customSupportLink?: string
  workspaceReservationCardContent?: { title?: string; description?: string }
}

export interface FloorSummary {
  id: Id
  name: string
}

export interface Portfolio {
  id?: Id
  /** The minimum OS version that the portfolio's owner allows, by platform. */
  minOSVersions?: Partial<Record<'ios' | 'android', string | number>>
  allowCache?: boolean
  customAvailabilityColors?: boolean
}

/** What a zone is for: its air, its light, or the room itself. Zones of different modes overlap. */
export type ZoneMode = 'air' | 'light' | 'room'

/** A building with its floors and zones, as returned by `/location_data/`. */
export interface LocationBuilding {
  id: Id
  shortname: string
  fullname: string
  isCampus: boolean
  campusBuildingId: Id | null
  /** "latitude,longitude" */
  center?: string
  tz?: string
  deskReservationStart?: Hms
  deskReservationEnd?: Hms
  hasDeskCheckin: boolean
  directionsEnabled: boolean
  /** Lowest first. */
  floors: Floor[]
  spaceConfigs: { name: string; client: Record<string, unknown> }[]
}

export interface Floor {
  id: Id
  name: string
  space_id?: Id | null
  mapDimensions: XY
  /** Feet per pixel. */
  marker_scaling_factor: number
  /** Three rows of two: [latitude, longitude] = [x, y, 1] times this. */
  pixelToLatLng?: number[][]
  indoor_position_level_id?: number | null
  declination?: number | string
  beaconsAvailable: boolean
  desks_available: boolean
  locations: Partial<Record<ZoneMode, Zone[]>>
  amenities: {
    id: Id
    kind: string
    visname: string
    x: number
    y: number
    radius: number
    /** The content of the amenity's page. The map only checks whether there is any. */
    imageUrl?: string | null
    description?: string | null
    hours?: string | null
    links?: unknown[] | null
    customContentPreviewUrl?: string | null
  }[]
  buildingLinks?: { id: Id; to: { buildingId: Id }; shape: Polygon }[]
}

export interface Zone {
  zoneID: Id
  zoneName: string
  shape: Polygon
  feedbackOnly?: boolean
  isBookable?: boolean
  occupancyEnabled?: boolean
  autoReleaseEnabled?: boolean
}
