import type { Id } from '../../base/records/common'
import { useRooms } from './rooms-store'

/** Keeps the rooms of a floor up to date until the result is called. */
export function acquireFloorRooms(floorId: Id): () => void {
  return useRooms().acquire(floorId, () => ({ floorId }))
}
