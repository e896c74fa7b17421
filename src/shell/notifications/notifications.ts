import { watch } from 'vue'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { notificationsApi, type NoticePlace, type Notices } from './notifications-api'
import { useNotifications } from './notifications-store'

/** The loader never rejects: a failed request leaves the list unchanged. A stale call waits for the newer request. */
function createLoader(fetch: () => Promise<Notices>, store: (notices: Notices) => void) {
  let newest: Promise<Notices | undefined>
  return async (): Promise<void> => {
    const pending = (newest = fetch().catch(() => undefined))
    const notices = await pending
    if (pending !== newest) await newest
    else if (notices) store(notices)
  }
}

export const getNotifications = createLoader(notificationsApi.fetchGlobal, notices =>
  useNotifications().setGlobalNotifications(notices),
)

/** The user's own location, even while they are browsing another floor. */
function ownPlace(): NoticePlace {
  const { id, portfolio } = useCurrentBuilding().own
  const { persistedLocation, persistedLocationFloor } = useCurrentLocation()
  return {
    portfolio_id: portfolio.id ?? '',
    building_id: id,
    floor_id: persistedLocationFloor?.id ?? 'null',
    location_id: persistedLocation.zoneID ?? '',
  }
}

export const getLocationNotifications = createLoader(
  () => notificationsApi.fetchLocation(ownPlace()),
  notices => useNotifications().setLocationNotifications(notices),
)

/** If the request fails, the notification stays unread. */
export async function markAsRead(noticeId: Id): Promise<void> {
  try {
    await notificationsApi.markRead(noticeId)
  } catch {
    return
  }
  await Promise.all([getNotifications(), getLocationNotifications()])
}

/**
 * Refetches the notifications whenever the building record is polled (every minute), and the location notifications
 * also when the user moves.
 */
export function useNotificationsRefresh() {
  const building = useCurrentBuilding()
  const whenLoaded = (load: () => Promise<void>) => () => void (building.loaded && load())
  const record = () => building.own
  watch(record, whenLoaded(getNotifications), { immediate: true })
  watch([record, () => ownPlace().floor_id, () => ownPlace().location_id], whenLoaded(getLocationNotifications), {
    immediate: true,
  })
}
