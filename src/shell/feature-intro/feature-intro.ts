/*
 * Decides at startup which map intros a user still needs, and shows them when the next map is
 * ready. The menu popover is for everyone who has not seen it; the toast is for users who signed
 * in before the new maps and already know the menu. Seen intros are stored as user properties.
 */
import { trackEvent } from '../../base/analytics'
import { emit, on } from '../../base/events'
import { t } from '../../base/translator'
import type { LocationInfo } from '../../data/status/location-info'
import { setProperties } from '../../data/user/user-info'
import { useUserInfo } from '../../data/user/user-info-store'
import { texts } from './texts'

const MAP_MENU = 'saw_map_menu_intro'
const MAP_REFRESH = 'saw_map_refresh_intro_jan_2018'
/**
 * Months count from zero, so this is 20 January 2019, midnight local time.
 */
const NEW_MAPS_RELEASE = new Date(2019, 0, 20).getTime()

/** Shows the intros for new map features, once per user across all devices. */
export async function introduceFeatures(firstSignIn: string | undefined, place: Promise<LocationInfo>) {
  const { properties } = useUserInfo()
  if (!properties[MAP_MENU]) onNextMap(showMapMenu)
  if (properties[MAP_REFRESH]) return
  const { zoneIsValid } = await place
  // A first sign-in on 2018-05-02 counts, one on 2024-05-02 does not. An unreadable date gives
  // NaN, which compares as false.
  const knowsOldMaps = firstSignIn !== undefined && new Date(firstSignIn).getTime() < NEW_MAPS_RELEASE
  if (zoneIsValid && knowsOldMaps && useUserInfo().properties[MAP_MENU]) onNextMap(showNewMaps)
  // Recorded even when the toast does not apply, so the question is settled for later starts.
  persistSeen(MAP_REFRESH)
}

function onNextMap(show: () => void) {
  const unsubscribe = on('auraloMapCanvas.mapReady', () => {
    // Unsubscribes before showing, so that each intro reacts to a single map.
    unsubscribe()
    show()
  })
}

function showMapMenu() {
  emit('togglePopover', { popoverId: 'mapMenuIntro', keepExistingPopover: true })
  trackEvent('Feature Intro Popover Displayed', { 'popover name': 'map layer toggle' })
  // Recorded only once shown, so a session without a map leaves the intro pending.
  persistSeen(MAP_MENU)
}

function showNewMaps() {
  emit('toast.showToast', {
    id: 'mapRefreshIntroJan2019Toast',
    title: t(texts.newFloorMaps),
    description: t(texts.floorMapUpdated),
    duration: 30000,
  })
}

/** A failed request is only logged: the intro then shows again at the next start. */
const persistSeen = (property: string) => void setProperties({ [property]: true }).catch(console.warn)
