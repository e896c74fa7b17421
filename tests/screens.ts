import type { ScreenName } from '../src/base/screens'

/** Screens that only group or redirect to others. */
type ScreenWithoutPage =
  'splash' | 'layout' | 'app' | 'app.amenities' | 'app.more' | 'app.rooms' | 'app.rooms.booking' | 'app.workdotcom'

export interface ScreenVisit {
  address: string
  /** Matches an element that exists only once the page has its data. */
  content: string
  /** The demo account. Default: ada. */
  as?: string
  /** The final URL, if the screen redirects. */
  endsAt?: string
  phoneOnly?: true
  /** The screen opens only once this element is on the home page. */
  afterHomeShows?: string
}

/** The demo building's ids and dates below hold for this time, a Monday morning. */
export const MONDAY_MORNING = '2026-12-21T07:30:00Z'

const ROOM = '/app/rooms/fhq3/zr-hq-3-1'
const DESK = '/app/desks/fhq3/d-hq-3-247'
const workdotcom = (path: string, content: string) => ({
  address: `/app/workdotcom/${path}`,
  content,
  as: 'bo',
  afterHomeShows: 'text=Schedule Visits',
})

/** How to reach each screen. A new screen does not compile until it has a row here. */
export const screens: Record<Exclude<ScreenName, ScreenWithoutPage>, ScreenVisit> = {
  kiosk: { address: '/kiosk', content: '.id-zr-hq-1-4', as: 'kiosk' },
  'app.home': { address: '/app/home', content: 'text=Book Locker' },
  'app.location': { address: '/app/location', content: '.id-d-hq-3-247' },
  'app.location.directions': { address: '/app/location/directions', content: 'role=heading[name="Directions"]' },
  'app.qrDeepLink': { address: '/app/maps/floor/fhq5/~1150_700', content: '.id-d-hq-5-247', endsAt: '/app/location' },
  'app.amenities.amenity': { address: '/app/amenities/a-hq-3-1', content: 'main h1' },
  'app.temperature': { address: '/app/temperature', content: 'button.comfort-key' },
  'app.lighting': { address: '/app/lighting', content: 'text=Shade' },
  'app.workRequest': { address: '/app/workrequest', content: 'main textarea', as: 'hal' },
  'app.workRequest.desk': { address: '/app/workrequest/d-works-2-1', content: 'main textarea', as: 'hal' },
  'app.roomsReroute': { address: '/app/rooms/book', content: 'text=Complete Booking', endsAt: `${ROOM}/book` },
  'app.rooms.book': { address: `${ROOM}/book`, content: 'text=Complete Booking' },
  'app.rooms.booking.edit': { address: `${ROOM}/booking/r-ada-room/edit`, content: 'role=button[name="Confirm"]' },
  'app.roomBookings': { address: '/app/room-bookings', content: 'main >> text=Oak 3' },
  'app.desks': { address: DESK, content: 'text=Complete booking' },
  'app.desks.book': { address: `${DESK}/book?bookingId=r-ada-2`, content: 'text=Select Date' },
  'app.desks.details': { address: `${DESK}/booking/r-ada-2`, content: 'main >> text=3.247' },
  'app.deskBookings': { address: '/app/desk-bookings', content: 'main >> text=3.247' },
  'app.bookSpot': { address: '/app/workspace-reservation', content: 'main >> text=Bay A' },
  'app.more.share': { address: '/app/more/share', content: 'main >> role=button[name="Invite"]' },
  'app.more.about': { address: '/app/more/about', content: 'main >> text=Privacy' },
  'app.more.rate': { address: '/app/more/rate', content: 'main >> role=button' },
  'app.more.preferences': { address: '/app/more/preferences', content: 'main >> text=Save' },
  'app.more.notifications': { address: '/app/more/notifications', content: 'main li' },
  'app.qrscanner': { address: '/app/qrscanner', content: '.qr-scanner', phoneOnly: true },
  'app.workdotcom.survey': workdotcom('survey', '.workdotcom-page .card'),
  'app.workdotcom.pass': workdotcom('pass', '.entry-pass'),
  'app.workdotcom.shifts': workdotcom('shifts', '.workdotcom-page .card'),
  'app.workdotcom.schedule': workdotcom('schedule', 'text=Managed scheduling'),
  'app.workdotcom.availability': workdotcom('availability/wp-team', 'text=Submit response'),
  'app.workdotcom.selfSchedulingDates': workdotcom('self-scheduling-dates/wp-london', 'text=Select a day'),
  'app.workdotcom.selfSchedulingShifts': workdotcom('self-scheduling-shifts/wp-london/2026-12-23', 'role=radio'),
}
