import { fallback, looseObject, object, record, string, pipe, transform, type InferOutput } from 'valibot'
import { request } from '../../base/http'
import { flag, id, listOf, parseReply } from '../../base/parse-reply'
import type { Day, Id } from '../../base/records/common'
import { numeric, recordOf, text } from '../../kit/cards/card-content'

/** In ms. Without a limit, a dead connection would keep the page's buttons disabled. */
const TIMEOUT = 30_000

const bookableZone = object({
  obfuscated_id: pipe(id, transform(String)),
  visname: text,
  /** Places per day. */
  capacity: numeric,
  floor_filter: text,
  /** The number of days that can be booked, today being the first. */
  advance_booking_period: numeric,
})

const zoneBookingDay = recordOf({
  booked_by_current_user: fallback(flag, false),
  remaining_availability: numeric,
  /** The user's reservations. `visitor` is empty if the reservation is for the user. */
  reservations: listOf(object({ reservation_id: id, visitor: text })),
})

const listReply = looseObject({
  bookable_zones: listOf(bookableZone),
  /** By day and zone id. A zone without an entry has all its places free. */
  bookings: record(string(), fallback(record(string(), zoneBookingDay), {})),
})
export type ZoneSchedule = InferOutput<typeof listReply>

const reserveReply = recordOf({ start_time: text, end_time: text })

export const bookableZonesApi = {
  async list(buildingId: Id): Promise<ZoneSchedule> {
    return parseReply(listReply, await request('json', 'GET', `bookable_zones/list/${encodeURIComponent(buildingId)}/`))
  },
  async reserve(zoneId: Id, date: Day, visitor?: string) {
    const path = `bookable_zones/reserve/${encodeURIComponent(zoneId)}/`
    return parseReply(
      reserveReply,
      await request('form', 'POST', path, { body: visitor ? { date, visitor } : { date }, timeout: TIMEOUT }),
    )
  },
  cancel: (reservationId: Id) =>
    request('form', 'POST', 'bookable_zones/cancel/', { body: { reservation_id: reservationId }, timeout: TIMEOUT }),
}
