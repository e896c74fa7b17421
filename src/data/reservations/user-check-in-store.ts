import { defineStore } from 'pinia'
import { looseObject, nullish } from 'valibot'
import { anyRecord, id, listOf } from '../../base/parse-reply'
import type { DeskCheckIn } from '../../base/records/stream'
import { createSubscription } from '../stream/subscription'

export interface CancelledBooking {
  /** The desk's name. */
  visname?: string
}

interface CheckIns {
  desk: DeskCheckIn[]
  /** The server has just cancelled it, because nobody came. */
  entry?: CancelledBooking | null
}

const checkIns = looseObject({
  desk: listOf(looseObject({ checkInId: id, reservationId: id })),
  entry: nullish(anyRecord),
})

/** The booked desks for which the user is asked whether they came. */
export const useUserCheckInSubscription = defineStore('userCheckIn/subscription', () =>
  createSubscription<CheckIns>('check_ins', checkIns),
)
