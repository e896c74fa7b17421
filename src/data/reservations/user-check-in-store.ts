import { defineStore } from 'pinia'
import { fallback, looseObject, nullish } from 'valibot'
import { anyRecord, id, listOf } from '../../base/parse-reply'
import type { DeskCheckIn } from '../../base/records/stream'
import { createSubscription } from '../stream/subscription'

export interface CancelledBooking {
  /** The desk's name. */
  visname?: string
}

interface CheckIns {
  desk: DeskCheckIn[]
  /** A booking that the server has just cancelled because the user did not check in. */
  entry?: CancelledBooking | null
}

const checkIns = looseObject({
  desk: listOf(looseObject({ checkInId: id })),
  entry: fallback(nullish(anyRecord), null),
})

/** Live list of the desk bookings awaiting the user's check-in. */
export const useUserCheckInSubscription = defineStore('userCheckIn/subscription', () =>
  createSubscription<CheckIns>('check_ins', checkIns),
)
