import { defineStore } from 'pinia'
import type { DeskDetails } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { createLiveLists } from './live-lists'

export type LiveDesk = DeskDetails & { floorId: Id }

/** The desks of the floors that somebody looks at, by floor id; a desk followed alone stands under its own id. */
export const useDesks = defineStore('desks', () => {
  const { all: desksOnFloor, ...lists } = createLiveLists<LiveDesk>('desk')
  return {
    ...lists,
    desksOnFloor,
    bookableDesks: (floorId: Id) => desksOnFloor(floorId).filter(({ isBookable }) => isBookable),
    floorHasBookableDesks: (floorId: Id) => desksOnFloor(floorId).some(({ isBookable }) => isBookable),
    floorHasOccupancyDesks: (floorId: Id) => desksOnFloor(floorId).some(({ occupancyEnabled }) => occupancyEnabled),
  }
})
