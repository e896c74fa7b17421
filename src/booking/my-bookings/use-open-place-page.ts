import { dataWhenAvailable } from '../../base/promises'
import type { Id } from '../../base/records/common'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import { findFloor } from '../form/place/use-place'

/** Returns a function that opens a page of a room or a desk, and then moves the user there. */
export function useOpenPlacePage() {
  const router = useService('router')

  return async (screen: ScreenName, params: { floorId: Id }, moveUser: () => Promise<unknown>) => {
    if (!(await router.go(screen, params, { inherit: false }))) return
    // The page first changes to the floor's building, which would undo an earlier move.
    await dataWhenAvailable(() => findFloor(params.floorId) ?? !router.includes(screen))()
    // The page works from anywhere, so a failed move is not reported.
    if (router.includes(screen)) await moveUser().catch(() => {})
  }
}
