import type { RawParams } from '@uirouter/core'
import type { Component } from 'vue'
import type { FeatureName, FeatureScope } from '../../base/records/features'
import { DEFAULT_ROUTE, type ScreenName } from '../../base/screens'
import { RESET_PARAMS } from '../../data/search/search-params'
import { useWorkdotcomSignIn } from '../../data/workdotcom/sign-in-store'
import MainHeader from '../frame/main-header.vue'
import MainNav from '../frame/main-nav.vue'
import Sidebar from '../frame/sidebar.vue'
import LocationSelect from '../location-select/location-select.vue'
import { texts } from './texts'

const workRequestPage = () => import('../../home/work-requests/page/work-request-page.vue')

/** The areas of the app frame that a screen can fill. */
export type Slot = 'header' | 'nav' | 'main' | 'location' | 'sidebar' | 'qr-scanner'
export type View = () => Promise<{ default: Component }>

/** A screen inherits from its parent every field that it does not set. */
export interface StateData {
  /** The page title, in English. */
  title?: string
  /** Names the page for screen readers where it has no title. */
  label?: string
  /** The location bar is on screen. */
  hasLocationCenter?: boolean
  /** The header may offer the QR scanner. */
  showQRScan?: boolean
  kioskMode?: boolean
}

export interface ScreenState extends StateData {
  /** Appended to the parent's URL. */
  url?: string
  /** Only needed if the dotted name does not imply the parent. */
  parent?: ScreenName
  abstract?: true
  /**
   * The screen's components by slot, overriding those of its parent. A component receives the URL parameters that it
   * declares as props.
   */
  views?: Partial<Record<Slot, View>>
  params?: Record<string, object>
  /** A child screen to redirect to, keeping the parameters. */
  redirectTo?: ScreenName
  /** Needs the feature in one of these scopes. */
  needs?: { feature: FeatureName; anyOf: readonly FeatureScope[] }
  /** Lets a transition in although the feature in `needs` is missing. */
  isExempt?: (params: RawParams) => boolean
  /** Runs before every transition to exactly this screen. A returned screen is shown instead, replacing the entry. */
  guard?: (params: RawParams) => ScreenName | undefined
  /**
   * Loads extra props for the page before the screen is entered. When it fails, an error toast shows and the previous
   * screen stays; without one the app goes home.
   */
  resolve?: (params: RawParams) => Promise<Record<string, unknown>>
  onlyOn?: 'phone'
}

export type Screens = Readonly<Record<ScreenName, ScreenState>>

/** Wraps a component from the main bundle as a view. All other views are loaded lazily. */
const eager =
  (component: Component): View =>
  () =>
    Promise.resolve({ default: component })

/** For parameters that do not remount the page when they change, and are left out of the URL at their default. */
const dynamicParam = { dynamic: true, squash: true, array: false }
const searchParamsConfig = {
  q: { ...dynamicParam, type: 'bool', value: RESET_PARAMS.q },
  toFromActiveInput: { ...dynamicParam, type: 'any', value: RESET_PARAMS.toFromActiveInput },
  filter: { ...dynamicParam, type: 'query', value: RESET_PARAMS.filter },
  category: { ...dynamicParam, type: 'query', value: RESET_PARAMS.category },
  term: { ...dynamicParam, type: 'query', value: RESET_PARAMS.term },
}

const workdotcomLoggedInGuard = () => (useWorkdotcomSignIn().loggedIn ? undefined : DEFAULT_ROUTE.name)

/** Every screen of the app. */
export const states: Screens = {
  // Shown while no other screen is active. It has no URL, because a user who opened that URL would be stuck.
  splash: { views: {} },
  kiosk: {
    url: '/kiosk?zoom',
    kioskMode: true,
    params: { zoom: { array: false } },
    views: {
      header: () => import('../../map/kiosk/kiosk-header.vue'),
      main: () => import('../../map/kiosk/kiosk-page.vue'),
      sidebar: () => import('../../map/kiosk/kiosk-sidebar.vue'),
    },
  },

  layout: {
    abstract: true,
    views: {
      header: eager(MainHeader),
      nav: eager(MainNav),
      location: eager(LocationSelect),
      sidebar: eager(Sidebar),
    },
  },
  app: {
    parent: 'layout',
    url: '/app?q&filter&category&term',
    abstract: true,
    hasLocationCenter: true,
    params: searchParamsConfig,
  },
  'app.home': {
    url: '/home',
    label: texts.home,
    hasLocationCenter: false,
    showQRScan: true,
    views: { main: () => import('../../home/home-page.vue') },
  },

  'app.location': {
    url: '/location',
    title: texts.map,
    showQRScan: true,
    views: { main: () => import('../../map/map-page.vue') },
  },
  'app.location.directions': {
    url: '/directions',
    title: texts.directions,
    needs: { feature: 'directions', anyOf: ['building', 'campus'] },
    // The emergency exit button sets this parameter. It is not part of the URL.
    params: { emergencyExit: { dynamic: true, value: false } },
    isExempt: ({ emergencyExit }) => emergencyExit === true,
    views: {
      // The panel and the map import the last two lazily. Loading them here makes all three appear together.
      location: () =>
        Promise.all([
          import('../../map/directions/panel/directions-select.vue'),
          import('../../map/directions/directions-layer.vue'),
          import('../../search/directions/directions-search.vue'),
        ]).then(([panel]) => panel),
    },
  },
  'app.qrDeepLink': {
    url: '/maps/floor/{floorId:[A-Za-z0-9]+}/~{x:int}_{y:int}',
    label: texts.map,
    views: { main: () => import('../../map/deep-link/qr-deep-link-page.vue') },
  },
  'app.amenities': { url: '/amenities', abstract: true },
  'app.amenities.amenity': {
    url: '/:amenityId',
    hasLocationCenter: false,
    views: { main: () => import('../../map/amenity/amenity-page.vue') },
    resolve: async ({ amenityId }) => {
      const { Amenity } = await import('../../data/buildings/amenity')
      return { amenity: await Amenity.fetch(amenityId as string) }
    },
  },

  'app.temperature': {
    url: '/temperature',
    title: texts.temperature,
    needs: { feature: 'temperature', anyOf: ['location'] },
    views: { main: () => import('../../comfort/temperature/temperature-page.vue') },
  },
  'app.lighting': {
    url: '/lighting',
    title: texts.lightAndShade,
    needs: { feature: 'lighting', anyOf: ['location'] },
    views: { main: () => import('../../comfort/lights/lighting-page.vue') },
  },
  'app.workRequest': {
    url: '/workrequest',
    title: texts.workRequest,
    needs: { feature: 'workRequest', anyOf: ['location'] },
    views: { main: workRequestPage },
  },
  'app.workRequest.desk': { url: '/:deskId', title: texts.workRequest, views: { main: workRequestPage } },

  'app.roomsReroute': {
    url: '/rooms/book',
    title: texts.rooms,
    views: { main: () => import('../../booking/rooms/rooms-reroute-page.vue') },
  },
  'app.rooms': {
    url: '/rooms/:floorId/:itemId',
    title: texts.rooms,
    redirectTo: 'app.rooms.book',
    needs: { feature: 'rooms', anyOf: ['building'] },
  },
  'app.rooms.book': {
    url: '/book?reservations&defaultDate&defaultDateEnd',
    title: texts.bookRoom,
    params: { reservations: { dynamic: true } },
    views: { main: () => import('../../booking/rooms/rooms-book-page.vue') },
  },
  'app.rooms.booking': {
    url: '/booking/:reservationId',
    title: texts.viewBooking,
    redirectTo: 'app.rooms.booking.edit',
  },
  'app.rooms.booking.edit': {
    url: '/edit',
    title: texts.editBooking,
    views: { main: () => import('../../booking/rooms/rooms-booking-edit-page.vue') },
  },
  'app.desks': {
    url: '/desks/:floorId/:itemId',
    title: texts.bookDesk,
    hasLocationCenter: false,
    needs: { feature: 'desks', anyOf: ['building'] },
    views: { main: () => import('../../booking/desks/pages/booking-default-view.vue') },
  },
  'app.desks.book': {
    url: '/book?bookingId&defaultDate',
    title: texts.editDesk,
    hasLocationCenter: false,
    views: { main: () => import('../../booking/desks/pages/booking-edit-page.vue') },
  },
  'app.desks.details': {
    url: '/booking/:bookingId',
    title: texts.yourDeskBooking,
    hasLocationCenter: false,
    views: { main: () => import('../../booking/desks/pages/booking-detail-view.vue') },
  },
  'app.deskBookings': {
    url: '/desk-bookings',
    title: texts.deskBookings,
    views: { main: () => import('../../booking/my-bookings/desks/desk-bookings-page.vue') },
  },
  'app.roomBookings': {
    url: '/room-bookings',
    title: texts.roomBookings,
    views: { main: () => import('../../booking/my-bookings/room-bookings-page.vue') },
  },
  'app.bookSpot': {
    url: '/workspace-reservation',
    title: texts.workspaceReservation,
    hasLocationCenter: false,
    views: { main: () => import('../../booking/workspaces/page/book-spot-page.vue') },
  },

  'app.more': { url: '/more', abstract: true, hasLocationCenter: false },
  'app.more.share': {
    url: '/share',
    title: texts.inviteCoworkers,
    views: { main: () => import('../account/share-page.vue') },
  },
  'app.more.about': {
    url: '/about',
    title: texts.aboutAuralo,
    views: { main: () => import('../account/about-page.vue') },
  },
  'app.more.rate': {
    url: '/rate',
    title: texts.rateAuralo,
    views: { main: () => import('../../rating/rate-page.vue') },
  },
  'app.more.preferences': {
    url: '/preferences',
    title: texts.yourPreferences,
    views: { main: () => import('../account/preferences-page.vue') },
  },
  'app.more.notifications': {
    url: '/notifications',
    title: texts.notifications,
    views: { main: () => import('../notifications/notifications-page.vue') },
  },
  'app.qrscanner': {
    url: '/qrscanner',
    onlyOn: 'phone',
    views: { 'qr-scanner': () => import('../qr-scanner/qr-scanner-page.vue') },
  },

  'app.workdotcom': { url: '/workdotcom', abstract: true, hasLocationCenter: false },
  'app.workdotcom.survey': {
    url: '/survey',
    title: texts.healthSurveys,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/surveys/survey-page.vue') },
  },
  'app.workdotcom.pass': {
    url: '/pass',
    title: texts.entryPass,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/pass/pass-page.vue') },
  },
  'app.workdotcom.shifts': {
    url: '/shifts',
    title: texts.shifts,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/shifts/shifts-page.vue') },
  },
  'app.workdotcom.availability': {
    url: '/availability/:planId',
    title: texts.availabilityRequests,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/schedule/availability-page.vue') },
  },
  'app.workdotcom.schedule': {
    url: '/schedule',
    title: texts.shiftScheduling,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/schedule/schedule-page.vue') },
  },
  'app.workdotcom.selfSchedulingDates': {
    url: '/self-scheduling-dates/:planId',
    title: texts.shiftScheduling,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/self-scheduling/dates-page.vue') },
  },
  'app.workdotcom.selfSchedulingShifts': {
    url: '/self-scheduling-shifts/:planId/:date',
    title: texts.shiftScheduling,
    guard: workdotcomLoggedInGuard,
    views: { main: () => import('../../workdotcom/self-scheduling/shifts-page.vue') },
  },
}

/** The `StateData` fields that the screen sets itself, without inherited ones. */
export function flagsOf({ title, label, hasLocationCenter, showQRScan, kioskMode }: ScreenState): StateData {
  const flags = { title, label, hasLocationCenter, showQRScan, kioskMode }
  return Object.fromEntries(Object.entries(flags).filter(([, flag]) => flag !== undefined))
}
