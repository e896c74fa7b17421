import type { Day, Id, Iso, Ms, Sec, XY } from './common'

export type Occupancy = 'unoccupied' | 'occupied' | 'recently-occupied' | 'disabled' | 'unknown'

export interface Booking {
  reservationId: Id
  start: Ms
  end: Ms
  reservedByCurrentUser: boolean
  /** The name and id of the person the booking is for. */
  bookedBy: string
  userId?: Id
  userWorkspaceShared: boolean
}

export interface DeskDetails extends XY {
  id: Id
  visname: string
  description: string
  image?: string | null
  isBookable: boolean
  occupancyEnabled: boolean
  occupancy: Occupancy
  checkIn: boolean
  building: Id
  buildingName: string
  buildingShortname: string
  floorName: string
  neighborhood: Id | null
  events: Booking[]
}

export interface RoomEvent extends Booking {
  title: string
  description: string
  meetingLink: string | null
  isOnline: boolean
  attendees: string[]
}

export interface RoomDetails {
  /** The id of its room zone. */
  id: Id
  visname: string
  description: string
  capacity: number
  neighborhood: Id | null
  imageUrl?: string | null
  isBookable: boolean
  hasCalendarFeed: boolean
  occupancy: Occupancy
  workOrderEnabled: boolean
  /** Minutes. */
  maxDurationTime?: number | null
  leadTime?: number | null
  calendarKind: 'INTERNAL' | 'OFFICE_365'
  location?: { occupancyEnabled: boolean }
  events: RoomEvent[]
}

/** One time range in a desk booking request. The last three fields are null when users book for themselves. */
export interface BookItem {
  startDate: Sec
  endDate: Sec
  /** The coworker's id. */
  organized_for: Id | null
  /** The coworker's e-mail address. */
  organizer: string | null
  organizer_name: string | null
}

export interface RoomBooking {
  locationId: Id
  startDate: Iso
  endDate: Iso
  title: string
  description?: string
  meetingLink: string | null
  attendees: string[]
  isOnline: boolean
}

/** A desk booking in the user's own list. */
export interface DeskReservation {
  id: Id
  start: Ms
  end: Ms
  /** E-mail, id and name of the person the reservation is for. */
  organizer: string
  organizedFor: Id | null
  organizerName: string | null
  desk: XY & {
    id: Id
    visname: string
    description: string
    building: Id
    buildingName: string
    buildingShortname: string
    floorId: Id
    floorName: string
    neighborhoodId: Id | null
    checkIn: boolean
    algoliaObjectId: string
  }
}

/** A room booking in the user's own list. */
export interface RoomReservation {
  id: Id
  title: string
  start: Ms
  end: Ms
  building: { id: Id; shortname: string; fullname: string }
  floor: { id: Id; name: string }
  room: { id: Id; visname: string }
}

/** Zones that are booked by the day without an assigned seat, with the user's bookings by day and zone. */
export interface ZoneList {
  bookable_zones: {
    obfuscated_id: Id
    visname: string
    capacity: number
    floor_filter?: string
    /** Days. */
    advance_booking_period: number
  }[]
  /** A zone without an entry has all its places free. */
  bookings: Record<
    Day,
    Record<
      Id,
      {
        booked_by_current_user: boolean
        remaining_availability: number
        /** `visitor` is absent on the user's own reservation. */
        reservations: { reservation_id: Id; visitor?: string }[]
      }
    >
  >
}

/** Whether rooms may be booked in the user's own calendar, and the OAuth settings for granting that access. */
export interface CalendarAccess {
  permission_status: 'permission_required' | 'permission_not_required' | 'permission_granted'
  client_id: string
  tenant_id: string
  scope: string
  info_message: string
  redirect_uri: string
}
