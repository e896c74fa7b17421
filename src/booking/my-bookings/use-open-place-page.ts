import { dataWhenAvailable } from '../../base/promises'
import type { Id } from '../../base/records/common'
import type { ScreenName } from '../../base/screens'
import { useService } from '../../base/services'
import { findFloor } from '../form/place/use-place'

/** Returns a function that opens a room or desk page, and then calls `moveUser` to set the user's location. */
export function useOpenPlacePage() {
  const router = useService('router')

  return async (screen: ScreenName, params: { floorId: Id }, moveUser: () => Promise<unknown>) => {
    if (!(await router.go(screen, params, { inherit: false }))) return
    // Waits until the page has switched to the floor's building, because that switch resets the user's location.
    await dataWhenAvailable(() => findFloor(params.floorId) ?? !router.includes(screen))()
    // The page does not depend on the user's location, so a failed location change is not reported.
    if (router.includes(screen)) await moveUser().catch(() => {})
  }
}
