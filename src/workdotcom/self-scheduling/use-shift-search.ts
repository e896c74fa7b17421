/*
 * Keeps a list of open shifts in step with a chosen start time: a change of the time, or a direct
 * call of getShiftsForTime, clears the selection and sends one request.
 */
import { ref, shallowRef, watch, type Ref } from 'vue'
import type { Id, Iso } from '../../base/records/common'
import { createRequestGuard } from '../../base/request-guard'
import { showErrorToast } from '../../kit/toasts/error-toast'
import type { ShiftSearchResult } from '../api/schemas'
import { WorkdotcomApi } from '../api/workdotcom-api'

/** Searches the open shifts of a plan whenever the start time changes. Stale responses are ignored. */
export function useShiftSearch(planId: Id, start: Readonly<Ref<Iso | undefined>>) {
  const state = ref<'idle' | 'loading' | 'ready' | 'failed'>('idle')
  const results = shallowRef<readonly ShiftSearchResult[]>([])
  const selectedResult = shallowRef<ShiftSearchResult>()
  const beginRequest = createRequestGuard()

  async function getShiftsForTime() {
    const startDateTime = start.value
    // Without a start time no request is sent, so the state stays 'idle' until a first time is
    // chosen.
    if (!startDateTime) return
    const isNewest = beginRequest()
    state.value = 'loading'
    selectedResult.value = undefined
    // A failure becomes undefined, which keeps it apart from a search without hits: [] is truthy
    // and ends as 'ready'.
    const found = await WorkdotcomApi.getSelfSchedulingShifts(planId, { startDateTime }).catch(() => undefined)
    if (!isNewest()) return
    results.value = found ?? []
    state.value = found ? 'ready' : 'failed'
    if (!found) showErrorToast()
  }
  watch(start, getShiftsForTime, { immediate: true })

  return { state, results, selectedResult, getShiftsForTime }
}
