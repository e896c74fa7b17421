import { defineStore } from 'pinia'
import type { DeskDetails } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { createLiveLists } from './live-lists'

export type LiveDesk = DeskDetails & { floorId: Id }

/** Live desks of the subscribed floors, keyed by floor id. A desk subscribed on its own is keyed by its desk id. */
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
