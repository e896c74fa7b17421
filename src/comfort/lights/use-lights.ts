import { computed, onScopeDispose, ref, shallowRef, watch } from 'vue'
import { useEvent } from '../../base/events'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import { Poller } from '../../base/poller'
import { getNearestLevel, type LightLevel } from './light-levels'
import { useLightSwitch } from './light-switch-store'

const PERIOD = 2000
/** In ms. How long the chosen level overrides the reported one, to give the lights time to change. */
const FEEDBACK_HOLD = 20_000

/** Polls the state of the lights and shades in the user's zone. */
export function useLightsPoll() {
  const lightSwitch = useLightSwitch()
  const poller = new Poller(
    async () => {
      const zoneId = lightSwitch.lightLocationId
      const state = await request('json', 'GET', `/v1/lights/${encodeURIComponent(zoneId)}`)
      if (lightSwitch.lightLocationId === zoneId) lightSwitch.updateCurrentState(state)
    },
    () => PERIOD,
  )
  watch(
    () => lightSwitch.lightLocationId,
    zoneId => {
      if (zoneId) poller.restart().catch(() => {})
      else poller.stop()
    },
    { immediate: true },
  )
  onScopeDispose(() => poller.stop())
}

/** The level that the user has just chosen; otherwise the one that the lights report. */
export function useCurrentLevel() {
  const lightSwitch = useLightSwitch()
  const chosen = shallowRef<LightLevel>()
  const isPending = ref(false)
  const beginRequest = createRequestGuard()
  let hold = 0

  function listenToFeedback() {
    beginRequest()
    clearTimeout(hold)
    chosen.value = undefined
    isPending.value = false
  }
  watch(() => lightSwitch.lightLocationId, listenToFeedback)

  useEvent('lightRequest.made', ({ accepted, lightLevel }) => {
    const isNewest = beginRequest()
    clearTimeout(hold)
    chosen.value = lightLevel
    isPending.value = true
    void accepted.then(done => {
      if (!isNewest()) return
      if (!done) return listenToFeedback()
      isPending.value = false
      hold = window.setTimeout(listenToFeedback, FEEDBACK_HOLD)
    })
  })
  // A scene overrides the chosen level.
  useEvent('sceneRequest.made', ({ accepted }) => {
    void accepted.then(done => done && !isPending.value && listenToFeedback())
  })
  onScopeDispose(listenToFeedback)

  const reported = computed(() => {
    const { config, onLevels, offLevel, currentState } = lightSwitch
    return getNearestLevel(config.type, onLevels, offLevel, currentState.currentLightLevel)
  })
  return { isPending, currentLevel: computed(() => chosen.value ?? reported.value) }
}
