/*
 * Turns the state of the open place into the popup's buttons. `getFacts` collects plain facts from
 * the stores, `getPopupActions` picks and orders the action names, and one builder per name adds
 * the label, the icon and either a function or a link. If the desk was opened from a search hit,
 * `searchedHours` takes precedence over the map's day for its status, its bookings and its link.
 */
import { computed, shallowRef, watch, type Component } from 'vue'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import type { TimeRange } from '../../base/time/time-utils'
import { findCurrentDeskReservation } from '../../data/availability/bookers'
import { Desk } from '../../data/availability/desk'
import { getDeskBookingHours, getDeskStatusIn } from '../../data/availability/desk-status'
import { LocationAvailabilityService } from '../../data/availability/location-availability-service'
import { useCards } from '../../data/cards/cards-store'
import { acquireDesk } from '../../data/desks-and-rooms/floor-subscriptions'
import { CurrentFeature } from '../../data/features/current-feature'
import { useMapRequests } from '../../data/map-requests/map-requests-store'
import { useBuildingTime } from '../../data/place/building-time'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { reservationForDesk } from '../../data/reservations/user-reservations'
import { useSearch } from '../../data/search/search-store'
import { useTime } from '../../data/time-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { openFacilityRequest } from '../../kit/cards/open-facility-request'
import * as icons from '../../kit/icons/action-icons'
import { getPopupActions, type ActionFacts, type PopupActionName } from './popup-actions'
import { texts } from './texts'
import { usePopupPlace } from './use-popup-place'
import { useSavedPlace } from './use-saved-place'

/** An action either runs a function or links to a screen. */
interface ActionButton {
  label: string
  icon: Component
  run?: () => unknown
  /**
   * A button with a screen is left out when the router does not report that screen as open.
   */
  screen?: ScreenName
  params?: Record<string, unknown>
  /** Follows the link even while the icon looks disabled. */
  staysActive?: boolean
}

/** The buttons for the open place, in display order. */
export function usePopupActions() {
  const router = useService('router')
  const favorites = useService('FavoritesStore')
  const cards = useCards()
  const search = useSearch()
  const { getStartOfDay, hasDeskDay } = useBuildingTime()
  const { place, desk, room, zone } = usePopupPlace()
  const saved = useSavedPlace()
  const requests = useMapRequests()

  // Without a selected day the 0 stands for a day long past, so the map counts as showing today.
  const isLaterDay = computed(() => getStartOfDay(search.selectedDayOnMap ?? 0) > useTime().now)

  /** The hours for which the user searched, if the desk was opened from its search hit. */
  const searchedHours = shallowRef<TimeRange>()
  watch(
    place,
    (opened, _, onCleanup) => {
      if (!opened) return
      const { searchedDesk: searched } = requests
      // The search hit is used once. It is cleared even if another place was opened, so a later
      // tap on the same desk does not pick up the old hours.
      requests.searchedDesk = undefined
      searchedHours.value = searched?.deskId === opened.deskId ? searched?.hours : undefined
      // The map itself holds only the bookings of the day that it shows.
      if (searchedHours.value && desk.value) onCleanup(acquireDesk(desk.value.floorId, desk.value.id))
    },
    { immediate: true },
  )

  // Needs an open desk. Callers allow for no result: `getDeskStatus` then returns undefined, and
  // `bookDesk` falls back to the map's own record.
  const searchedDesk = () => Desk.find(desk.value!.id, desk.value!.id)

  // Needs an open desk. Without searched hours the desk's own status applies; with them, the
  // status is worked out for exactly those hours.
  function getDeskStatus() {
    if (!searchedHours.value) return desk.value!.getAvailabilityStatus()
    const found = searchedDesk()
    const status = found && getDeskStatusIn(searchedHours.value, found)
    // As in the search, a desk that is free in a part of the hours can be booked.
    return status === 'partial-availability' ? 'free' : status
  }

  // Reads everything at the time of the call. Because it runs inside the computed at the end, a
  // change in the reactive values read here rebuilds the buttons.
  const getFacts = (): ActionFacts => ({
    desk: desk.value && {
      isBookable: desk.value.isBookable,
      status: getDeskStatus(),
      isOutsideBookingHours: getDeskBookingHours(desk.value.floorId, searchedHours.value ?? search.submittedHours)
        .isOutsideBookingHours,
    },
    room: room.value,
    hasAirZone: place.value?.zones.air !== undefined,
    hasLightZone: place.value?.zones.light !== undefined,
    canSave: Boolean(zone.value?.zoneName) && !useUserInfo().disableWebsockets,
    isFavorite: saved.isFavorite.value,
    myWorkspaceEnabled: CurrentFeature.get('myWorkspace').hasBuildingAccess(),
    hasWorkspace: !favorites.canAddDesk || reservationForDesk() !== undefined,
    isMyDesk: saved.isMyDesk.value,
    deskAdvanceBookingPeriod: useCurrentBuilding().data.deskAdvanceBookingPeriod,
    hasDeskDay: hasDeskDay(),
    isLaterDay: isLaterDay.value,
    isFacilityRequestCardPending:
      !cards.facilityRequestCard && (cards.hasFacilityRequestCard || !cards.hasFetchedSDKCardsIds),
  })

  // Relies on an open desk, which `getPopupActions` ensures: it lists 'bookDesk' only if the facts
  // contain a desk.
  function bookDesk(): ActionButton {
    const { id, floorId } = desk.value!
    const { events } = (searchedHours.value && searchedDesk()) ?? desk.value!
    // Stays undefined when neither searched hours nor a day on the map is set. The link then
    // carries no default date, and the fallback search below uses the present moment.
    const date = searchedHours.value?.start ?? search.selectedDayOnMap ?? undefined
    // Only the user's own bookings are considered, so the link never carries the id of somebody
    // else's. Without a match, `bookingId` is undefined.
    const own = events.filter(event => event.reservedByCurrentUser)
    const at = date ?? useTime().now
    // With desks by the hour, a booking is only found in its first hour.
    const booking = findCurrentDeskReservation(own, date) ?? own.find(({ start, end }) => start <= at && at < end)
    const { availability } = LocationAvailabilityService.getPrioritizedLocationAvailability({
      desk: desk.value,
      room: room.value,
    })
    // With searched hours the label must follow the same status as the facts, since the
    // prioritized availability is not given those hours. The status affects just the label here;
    // the link is the same for a new booking and an existing one.
    const status = searchedHours.value ? getDeskStatus() : availability?.status
    return {
      label: status === 'reserved' ? texts.deskBookingDetails : texts.deskBooking,
      icon: icons.IconDeskFront,
      screen: 'app.desks.book',
      params: {
        floorId,
        itemId: id,
        bookingId: booking?.reservationId,
        defaultDate: date,
      },
      staysActive: true,
    }
  }

  function bookRoom(): ActionButton {
    const { start, end } = search.selectedFutureHoursOnMap
    // The hours are passed on only if the user chose a later day or picked hours. Otherwise the
    // link carries the rooms filter instead of times.
    const passesHours = isLaterDay.value || search.hasChosenHoursOnMap
    const params = passesHours ? { defaultDate: start, defaultDateEnd: end } : { q: false, filter: 'rooms' }
    return {
      label: texts.bookRoom,
      icon: icons.IconCalendar,
      screen: 'app.rooms.book',
      params: { floorId: room.value!.floorId, itemId: room.value!.id, ...params },
    }
  }

  // A facility request card takes precedence over the work request screens. If the card is known
  // to exist but has not arrived, pressing does nothing, and `isFacilityRequestCardPending` keeps
  // the button disabled meanwhile.
  function workRequest(): ActionButton {
    const button = { label: texts.fileRequest, icon: icons.IconWorkRequest }
    const { hasFacilityRequestCard, facilityRequestCard: card } = cards
    if (hasFacilityRequestCard) return { ...button, run: () => card && openFacilityRequest(card) }
    return desk.value
      ? { ...button, screen: 'app.workRequest.desk', params: { deskId: desk.value.id } }
      : { ...button, screen: 'app.workRequest' }
  }

  // The key type makes the compiler demand a builder for each action name. They are functions so
  // that a builder runs only for a listed action; `bookRoom`, for instance, would throw without an
  // open room.
  const buttons: Record<PopupActionName, () => ActionButton> = {
    bookDesk,
    saveAsMyDesk: () => ({ label: texts.myWorkspace, icon: icons.IconDeskSide, run: saved.addMyDesk }),
    // Saving and updating run the same function; only the labels differ.
    updateAsMyDesk: () => ({ label: texts.updateWorkspace, icon: icons.IconDeskSide, run: saved.addMyDesk }),
    removeAsMyDesk: () => ({ label: texts.removeWorkspace, icon: icons.IconCancel, run: saved.removeMyDesk }),
    bookRoom,
    workRequest,
    temperature: () => ({ label: texts.tempRequest, icon: icons.IconTemperature, screen: 'app.temperature' }),
    lighting: () => ({ label: texts.lightRequest, icon: icons.IconLighting, screen: 'app.lighting' }),
    saveAsFavorite: () => ({ label: texts.saveAsFavorite, icon: icons.IconYellowStar, run: saved.addFavorite }),
    removeFavorite: () => ({ label: texts.removeFavorite, icon: icons.IconCancel, run: saved.removeFavorite }),
  }

  // Merges each listed action, including `isDisabled`, with its builder's result and keeps the
  // order. Buttons that run a function have no screen, so the filter lets them through.
  return computed(() =>
    getPopupActions(getFacts())
      .map(action => ({ ...action, ...buttons[action.name]() }))
      .filter(({ screen }) => !screen || router.isOpen(screen)),
  )
}
