import { useTime } from '../../data/time-store'
import type { AvailabilityRecord, AvailabilityRequest } from '../api/schemas'
import { endOfWrittenDay, parseInstant } from './location-time'

/** A request can be answered through the whole of its due day. */
export const isActionable = ({ dueDate }: Pick<AvailabilityRequest, 'dueDate'>) =>
  useTime().startOfDay <= endOfWrittenDay(dueDate)

/** Compares the instants, because the server may write the same time with another offset. */
export const isSameAnswer = (a: AvailabilityRecord, b: AvailabilityRecord) =>
  a.recordId === b.recordId &&
  a.acceptanceStatus === b.acceptanceStatus &&
  parseInstant(a.startTime) === parseInstant(b.startTime)
