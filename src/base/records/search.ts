import type { Id, Ms, Sec, XY } from './common'

type Switch = 0 | 1

export type SearchGroup = 'Building' | 'Floor' | 'Location' | 'Room' | 'Desk' | 'Amenity' | 'User' | 'Neighborhood'

/** A desk inside a person's record. */
export interface HitDesk extends XY {
  id: Id
  name: string
  floorId: Id
  floorName: string
  buildingId: Id
  buildingShortname: string
  neighborhoodId?: Id | null
  campusBuilding?: Id | null
  directionsEnabled: Switch
  algoliaObjectId?: string
}

/** A search result. Which fields are present depends on its kind. */
export interface SearchHit {
  id: Id
  hitType?: 'building' | 'floor' | 'location' | 'room' | 'desk' | 'amenity' | 'user' | 'neighborhood'
  objectID?: string
  searchGroup: SearchGroup
  documentType:
    | 'Building'
    | 'Floor'
    | 'AirLocation'
    | 'LightLocation'
    | 'RoomLocation'
    | 'Desk'
    | 'Amenity'
    | 'User'
    | 'Neighborhood'
  name?: string
  visname?: string
  description?: string
  building?: Id
  buildingName?: string
  buildingShortname?: string
  floor?: Id
  floorName?: string
  neighborhood?: Id
  /** In the record of a campus, this is the campus's own id. */
  campusBuilding?: Id | null
  directionsEnabled?: Switch
  hasBooking?: Switch

  // Fields of buildings
  shortname?: string
  country?: string
  city?: string

  // Fields of zones
  hasAir?: Switch
  hasLight?: Switch

  // Fields of rooms
  capacity?: number
  hasOccupancy?: Switch

  // Fields of desks and amenities
  x?: number
  y?: number
  kind?: string
  category?: string

  // Fields of neighborhoods
  color?: string
  hasDesks?: Switch
  hasRooms?: Switch

  // Fields of people
  firstName?: string
  lastName?: string
  encryptedUserId?: Id
  organization?: Id
  lastVisit?: Ms
  lastBuilding?: Id
  myDeskBuilding?: Id
  workspaceShared?: boolean
  ehsResponder?: boolean
  firstAidAssistant?: boolean
  weeklyPreference?: number[]
  myDesk?: HitDesk | null
  bookedDesks?: { id: Id; start: Ms; end: Ms; desk: HitDesk }[]
}

/** A coworker whose booked desk is pinned on the map. */
export type PinnedCoworker = Pick<SearchHit, 'id' | 'name' | 'bookedDesks' | 'ehsResponder' | 'firstAidAssistant'> & {
  /** The id of the booking to pin, if the coworker has several. */
  showPinOnDeskWithId?: Id
}

/** A record of the hosted index: a search hit, or a free time range of a bookable room or desk. */
export interface IndexRecord extends Partial<Omit<SearchHit, 'searchGroup'>> {
  objectID: string
  searchGroup: SearchGroup | 'RoomAvailability' | 'DeskAvailability'
  parentID?: string
  isParent?: 0
  availabilityRangeStart?: Sec
  /** The start of the last free quarter of an hour. */
  availabilityRangeEnd?: Sec
}
