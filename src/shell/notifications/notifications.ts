import { watch } from 'vue'
import type { Id } from '../../base/records/common'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useCurrentLocation } from '../../data/location/current-location-store'
import { notificationsApi, type NoticePlace, type Notices } from './notifications-api'
import { useNotifications } from './notifications-store'

/** Never fails: without an answer the list stays as it is. Whoever is overtaken waits for the newer list. */
function createLoader(fetch: () => Promise<Notices>, store: (notices: Notices) => void) {
  let newest: Promise<Notices | undefined>
  return async (): Promise<void> => {
    const asked = (newest = fetch().catch(() => undefined))
    const notices = await asked
    if (asked !== newest) await newest
    else if (notices) store(notices)
  }
}

export const getNotifications = createLoader(notificationsApi.fetchGlobal, notices =>
  useNotifications().setGlobalNotifications(notices),
)

/** The user's own, also while they look at another floor. */
function ownPlace(): NoticePlace {
  const { id, portfolio } = useCurrentBuilding().data
  const { persistedLocation, persistedLocationFloor } = useCurrentLocation()
  return {
    portfolio_id: portfolio.id ?? '',
    building_id: id,
    floor_id: persistedLocationFloor?.id ?? '',
    location_id: persistedLocation.zoneID ?? '',
  }
}

export const getLocationNotifications = createLoader(
  () => notificationsApi.fetchLocation(ownPlace()),
  notices => useNotifications().setLocationNotifications(notices),
)

/** Without an answer the notice stays unread. */
export async function markAsRead(noticeId: Id): Promise<void> {
  try {
    await notificationsApi.markRead(noticeId)
  } catch {
    return
  }
  await Promise.all([getNotifications(), getLocationNotifications()])
}

/** The building's record is read every minute, and the notices after it; those of a place also when the user moves. */
export function useNotificationsRefresh() {
  const building = useCurrentBuilding()
  const whenLoaded = (load: () => Promise<void>) => () => void (building.loaded && load())
  const record = () => building.data
  watch(record, whenLoaded(getNotifications), { immediate: true })
  watch([record, () => ownPlace().floor_id, () => ownPlace().location_id], whenLoaded(getLocationNotifications), {
    immediate: true,
  })
}
