/*
 * Checks the loading, refreshing and display of notifications against a fake server. The tests
 * call the loaders directly or run the refresh watchers, then compare the recorded requests or the
 * content of the store. Each test starts with a new Pinia, so no lists carry over between tests.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { effectScope } from 'vue'
import { fakeServer } from '../../base/fake-server'
import type { BuildingRecord } from '../../base/records/places'
import { RequestStatus } from '../../base/request-status'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useCurrentLocation, type Place } from '../../data/location/current-location-store'
import { useNotificationsRefresh, getNotifications, markAsRead } from './notifications'
import { useNotifications } from './notifications-store'
import UserNotificationItem from './user-notification-item.vue'

beforeEach(() => setActivePinia(createPinia()))

const GENERAL = 'GET /api/v1/notifications/global/'
const READ = 'POST /api/v1/notifications/mark_read'
const notices = (...ids: string[]) => ({
  notifications_data: {
    notifications: ids.map(id => ({ obfuscated_id: id, is_read: false })),
    total_unread_notifications: ids.length,
  },
})
const shown = () => useNotifications().globalNotifications?.map(({ obfuscated_id }) => obfuscated_id)

test('ignores a stale response, and keeps the list when a request fails', async () => {
  const server = fakeServer({})
  // The first request stays open while a second one stores "b" and "c". When "a" finally arrives,
  // its promise is no longer the newest, so the loader drops it.
  const respond = server.deferReply(GENERAL)
  const first = getNotifications()
  server.replies[GENERAL] = notices('b', 'c')
  await getNotifications()
  respond(notices('a'))
  await first
  server.replies[GENERAL] = 500
  await getNotifications()
  expect(shown()).toEqual(['b', 'c'])
  // Two unread from the general list plus zero for the location list, which was not loaded here.
  expect(useNotifications().getUnReadNotifications).toBe(2)
})

test('does not refetch the lists when marking a notification as read fails', async () => {
  const server = fakeServer({ [READ]: 500 })
  await markAsRead('a')
  // The failed POST makes markAsRead return before it reaches the two list loaders.
  expect(server.requests).toEqual([READ])
})

test('refetches the location notifications when the user moves', async () => {
  const { requests } = fakeServer({})
  const building = useCurrentBuilding()
  // The refresh requests nothing while the building is not loaded, so the building is set up
  // before the watchers start.
  building.status = RequestStatus.RESPONDED
  building.replace({ id: 'hq', portfolio: { id: 'p&1' } } as BuildingRecord)
  // The scope collects the watchers, which have no component here to stop them.
  const scope = effectScope()
  scope.run(useNotificationsRefresh)
  await flushPromises()
  useCurrentLocation().update({ real: { floor: { id: 'f3' }, zone: { zoneID: 'za' } } as Place })
  await flushPromises()
  // Browsing another place is not a move.
  useCurrentLocation().update({ browsed: { floor: { id: 'f5' }, zone: { zoneID: 'zb' } } as Place })
  await flushPromises()
  scope.stop()
  const at = (place: string) => `GET /api/v1/notifications/location?portfolio_id=p%261&building_id=hq&${place}`
  // The general list is requested once because the building record stays the same when the user
  // moves.
  expect(requests).toEqual([GENERAL, at('floor_id=null&location_id='), at('floor_id=f3&location_id=za')])
})

test('shows a notice with an unknown level like an info notice', () => {
  const notice = { obfuscated_id: 'a', is_read: false, headline: 'Drill', body: '' }
  const render = (notification_level: string) =>
    mount(UserNotificationItem, { props: { item: { ...notice, notification_level } } }).html()
  // Plain objects inherit a "constructor" property, so a simple lookup by level would find a value
  // for this name instead of nothing.
  expect(render('constructor')).toBe(render('info'))
})
