/*
 * Holds what the light switch needs to know about the user's zone. `replace` takes the zone and
 * its capabilities from a status reply, and `updateCurrentState` takes the measured levels from a
 * separate reply. Both parse leniently, so a malformed field falls back to a default instead of
 * failing the update.
 */
import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { custom, fallback, integer, number, object, optional, pipe, string, transform, union } from 'valibot'
import { flag, listOf, parseReply } from '../../base/parse-reply'
import type { Lighting, LightState } from '../../base/records/comfort'
import type { Id } from '../../base/records/common'
import type { StatusResponse } from '../../data/status/status-reply'
import { isOff } from './light-levels'

const NO_LIGHTS: Lighting = { disabled: true, levels: [], scenes: [], test_enabled: false, shades_enabled: false }

/**
 * A missing or malformed flag counts as false.
 */
const isSet = fallback(optional(flag, false), false)
/** Some servers send the ids as strings. */
const id = pipe(union([number(), string()]), transform(Number), integer())
const choices = listOf(object({ id, name: string() }))
const lighting = object({
  disabled: isSet,
  type: fallback(optional(custom<Lighting['type']>(type => typeof type === 'string')), undefined),
  levels: choices,
  scenes: choices,
  test_enabled: isSet,
  shades_enabled: isSet,
})

const percent = fallback(optional(number()), undefined)
const lightState = object({
  currentLightLevel: percent,
  currentShadeLevel: percent,
  currentShadeTilt: percent,
  currentShadeWeatherAlarm: isSet,
})

/** The capabilities and the current state of the lights and shades in the user's zone. */
export const useLightSwitch = defineStore('lightSwitch', () => {
  /** Empty where there are no lights. */
  const lightLocationId = ref<Id>('')
  /** The user may set the lights only after operating hours. */
  const offHoursOnly = ref(false)
  // Both objects are replaced as a whole; changing a field in place would not update the views.
  const config = shallowRef(NO_LIGHTS)
  const currentState = shallowRef<Partial<LightState>>({})

  function replace({ mode, location, brightness }: Partial<StatusResponse>) {
    // Without `brightness` there is no light zone, even if the location names one. Otherwise the
    // zone is the location's own in light mode, and the one listed under `light` in other modes.
    const zoneId = brightness && (mode === 'light' ? location?.zone_id : location?.other_mode_zones?.light)
    config.value = parseReply(fallback(lighting, NO_LIGHTS), brightness)
    offHoursOnly.value = location?.off_hours_only ?? false
    // Levels measured in the previous zone do not apply to the new one. The comparison must come
    // before the id is overwritten.
    if (zoneId !== lightLocationId.value) currentState.value = {}
    lightLocationId.value = zoneId ?? ''
  }

  return {
    lightLocationId,
    offHoursOnly,
    config,
    onLevels: computed(() => config.value.levels.filter(level => !isOff(level))),
    offLevel: computed(() => config.value.levels.filter(isOff).at(-1)),
    currentState,
    replace,
    // Replaces the state completely: a level that is absent from the reply becomes undefined and
    // does not keep its old value.
    updateCurrentState: (reply: unknown) => (currentState.value = parseReply(lightState, reply)),
  }
})
