/** Route names. A dot separates a parent route from its child. */
export type ScreenName =
  | 'splash'
  | 'layout'
  | 'kiosk'
  | 'app'
  | 'app.home'
  | 'app.location'
  | 'app.location.directions'
  | 'app.qrDeepLink'
  | 'app.amenities'
  | 'app.amenities.amenity'
  | 'app.workRequest'
  | 'app.workRequest.desk'
  | 'app.roomsReroute'
  | 'app.rooms'
  | 'app.rooms.book'
  | 'app.rooms.booking'
  | 'app.rooms.booking.edit'
  | 'app.deskBookings'
  | 'app.roomBookings'
  | 'app.desks'
  | 'app.desks.book'
  | 'app.desks.details'
  | 'app.bookSpot'
  | 'app.more'
  | 'app.more.share'
  | 'app.more.about'
  | 'app.more.rate'
  | 'app.more.preferences'
  | 'app.more.notifications'
  | 'app.qrscanner'
  | 'app.lighting'
  | 'app.temperature'
  | 'app.workdotcom'
  | 'app.workdotcom.survey'
  | 'app.workdotcom.pass'
  | 'app.workdotcom.shifts'
  | 'app.workdotcom.availability'
  | 'app.workdotcom.schedule'
  | 'app.workdotcom.selfSchedulingDates'
  | 'app.workdotcom.selfSchedulingShifts'

export interface GoOptions {
  /** "replace" replaces the current history entry instead of adding one. */
  location?: 'replace'
  /** When false, omitted parameters take their defaults instead of the current screen's values. */
  inherit?: boolean
  /** Rebuilds the page even when screen and parameters stay the same. */
  reload?: boolean
  /** The app navigates by itself. This does not call off a page that the user has chosen and that is still loading. */
  custom?: { isAutomatic: true }
}

/** The redirect target for screens that the user may not open. */
export const DEFAULT_ROUTE = {
  name: 'app.home',
  path: '/app/home',
  params: {},
  options: { location: 'replace' },
} as const satisfies { name: ScreenName; path: string; params: object; options: GoOptions }
