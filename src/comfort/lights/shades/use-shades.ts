/*
 * Tracks the one shade command that is in progress. `press` sends it, and the levels in the light
 * switch store then show whether the shade has arrived. Reaching the end, a stall, a change of
 * zone or leaving the view all end in `reset`.
 */
import { computed, onScopeDispose, shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../../base/request-guard'
import { moveShade, type ShadeCommand } from '../light-requests'
import { useLightSwitch } from '../light-switch-store'

/** In ms. A shade that reports no movement for this long is considered stopped. */
const STALL_TIMEOUT = 60_000

const isLong = (command: ShadeCommand) => command.startsWith('LONG')

/** Shade commands. A long command stays pending until the shade reaches its end position or the user stops it. */
export function useShades() {
  const lightSwitch = useLightSwitch()
  const running = shallowRef<ShadeCommand>()
  const beginRequest = createRequestGuard()
  let timer = 0

  const level = computed(() => lightSwitch.currentState.currentShadeLevel)
  const tilt = computed(() => lightSwitch.currentState.currentShadeTilt)
  const isStop = (command: ShadeCommand) => command === running.value && isLong(command)
  // Fully up is 0 and fully down is 100, and level and tilt must both have got there.
  const isAtEnd = () => {
    const end = running.value?.endsWith('UP') ? 0 : 100
    return level.value === end && tilt.value === end
  }

  function reset() {
    // Outdates a request that is still under way, so its reply cannot end a later command.
    beginRequest()
    clearTimeout(timer)
    running.value = undefined
  }
  function waitForShade() {
    clearTimeout(timer)
    timer = window.setTimeout(reset, STALL_TIMEOUT)
  }

  async function press(command: ShadeCommand) {
    // Must be read before `running` changes, or the first press of a long command would count as a
    // stop.
    const stop = isStop(command)
    running.value = command
    waitForShade()
    const isNewest = beginRequest()
    const accepted = await moveShade(command, stop)
    if (isNewest() && (!accepted || stop || !isLong(command) || isAtEnd())) reset()
  }

  // Each reported movement restarts the stall timer.
  watch([level, tilt], () => running.value && (isAtEnd() ? reset() : waitForShade()))
  watch(() => lightSwitch.lightLocationId, reset)
  onScopeDispose(reset)

  return { level, tilt, isPending: computed(() => running.value !== undefined), isStop, press }
}
