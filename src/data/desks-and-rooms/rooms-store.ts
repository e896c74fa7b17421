/*
 * Holds the live room lists and derives filtered views from them. The views filter the current
 * list of a floor on each call, so they follow its changes, and for a floor without a list they
 * return an empty array or false.
 */
import { defineStore } from 'pinia'
import type { RoomDetails } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'
import { createLiveLists } from './live-lists'

export type LiveRoom = RoomDetails & { floorId: Id }

const hasCalendarFeed = (room: LiveRoom) => room.hasCalendarFeed
/**
 * A room without a location counts as not enabled.
 */
const isOccupancyEnabled = (room: LiveRoom) => room.location?.occupancyEnabled ?? false

/** Live rooms of the subscribed floors, keyed by floor id. */
export const useRooms = defineStore('rooms', () => {
  const { all: roomsOnFloor, ...lists } = createLiveLists<LiveRoom>('room')
  const meetingRooms = (floorId: Id) => roomsOnFloor(floorId).filter(hasCalendarFeed)
  const occupancyRooms = (floorId: Id) => roomsOnFloor(floorId).filter(isOccupancyEnabled)
  return {
    ...lists,
    roomsOnFloor,
    meetingRooms,
    occupancyRooms,
    bookableRooms: (floorId: Id) => meetingRooms(floorId).filter(({ isBookable }) => isBookable),
    // One pass with both conditions keeps the list's order and returns a room that meets both only
    // once.
    vacancyRooms: (floorId: Id) =>
      roomsOnFloor(floorId).filter(room => hasCalendarFeed(room) || isOccupancyEnabled(room)),
    floorHasMeetingRooms: (floorId: Id) => meetingRooms(floorId).length > 0,
    floorHasOccupancyRooms: (floorId: Id) => occupancyRooms(floorId).length > 0,
  }
})
