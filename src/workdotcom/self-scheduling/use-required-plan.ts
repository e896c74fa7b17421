import { computed, watch } from 'vue'
import { useService } from '../../base/services'
import type { ShiftFacilityPlan } from '../models/shift-facility-plan'
import { useWorkdotcom } from '../workdotcom-store'

/** Returns the plan that the page displays. Redirects to the schedule page if the loaded data lacks it. */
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
