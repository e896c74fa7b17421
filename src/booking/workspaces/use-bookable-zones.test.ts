/*
 * Runs `useBookableZones` with the real store against a fake server, checking how days are
 * resolved and which of several responses is shown.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useTime } from '../../data/time-store'
import { useBookableZones } from './use-bookable-zones'

const listOf = (buildingId: string) => `GET /bookable_zones/list/${buildingId}/`
const onFloor = (floor: string) => ({ bookable_zones: [{ obfuscated_id: 'z', floor_filter: floor }], bookings: {} })

// A new Pinia gives each test an empty store and restarts the request counter, which lives in the
// store's setup.
beforeEach(() => setActivePinia(createPinia()))

test('finds today’s reservation in the building’s time zone, also with numeric ids and null fields', async () => {
  const own = { booked_by_current_user: 1, reservations: [{ reservation_id: 5, visitor: null }] }
  fakeServer({
    [listOf('b1')]: {
      bookable_zones: [{ obfuscated_id: 7, visname: 'Roof', floor_filter: null, advance_booking_period: 1 }],
      bookings: { '2026-12-20': { 7: own }, '2026-12-21': null },
    },
  })
  // 05:00 UTC is 21:00 on December 20 in Los Angeles, so today is still the 20th there, although
  // UTC has reached the 21st.
  useTime().now = Date.parse('2026-12-21T05:00:00Z')
  useCurrentBuilding().replace({ id: 'b1', tz: 'America/Los_Angeles' })
  await useBookableZones().fetch()
  expect(useBookableZones().bookingForDate('2026-12-20')).toMatchObject({ spotName: 'Roof', reservationId: 5 })
})

test('ignores a response that is older than the stored one or belongs to the previous building', async () => {
  const server = fakeServer({})
  const bookSpot = useBookableZones()
  function beginFetch() {
    // The reply is deferred before the fetch starts, so the test decides the order in which
    // responses arrive.
    const respond = server.deferReply(listOf('b1'))
    const fetched = bookSpot.fetch()
    return (floor: string) => (respond(onFloor(floor)), fetched)
  }
  useCurrentBuilding().replace({ id: 'b1' })
  const [first, second, third] = [beginFetch(), beginFetch(), beginFetch()]

  await second('2')
  // Request 2 is already stored, so response 1 is dropped because 1 is not greater than 2.
  await first('1')
  expect(bookSpot.floors).toEqual(['2'])

  useCurrentBuilding().replace({ id: 'b2' })
  // Request 3 is newer and does get stored, but under `b1`, the building that was current when it
  // began. With `b2` current, it stays hidden.
  await third('3')
  expect([bookSpot.status, bookSpot.floors]).toEqual(['uninitialized', []])
})
