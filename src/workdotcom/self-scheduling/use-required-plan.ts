import { computed, watch } from 'vue'
import { useService } from '../../base/services'
import type { ShiftFacilityPlan } from '../models/shift-facility-plan'
import { useWorkdotcom } from '../workdotcom-store'

/** The plan that a page is about. Goes to the schedule page if the loaded data lacks it. */
export function useRequiredPlan(find: () => ShiftFacilityPlan | undefined) {
  const router = useService('router')
  const workdotcom = useWorkdotcom()
  const plan = computed(find)
  watch(
    () => workdotcom.initialized && !plan.value,
    isMissing => isMissing && router.go('app.workdotcom.schedule', {}, { location: 'replace' }),
    { immediate: true },
  )
  return plan
}
