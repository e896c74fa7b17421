import { useTime } from '../../data/time-store'
import type { AvailabilityRequest } from '../api/schemas'
import { endOfWrittenDay } from './location-time'

/** A request can be answered through the whole of its due day. */
export const isActionable = ({ dueDate }: Pick<AvailabilityRequest, 'dueDate'>) =>
  useTime().startOfDay <= endOfWrittenDay(dueDate)
