import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { emit } from '../base/events'
import { Poller } from '../base/poller'
import type { Id } from '../base/records/common'
import { MINUTE } from '../base/time/time-zone'
import { t } from '../base/translator'
import { Employee, refreshOnForbidden } from '../data/workdotcom/employee'
import { escapeHtml } from '../kit/text/escape-html'
import type { AvailabilityRequest, WorkdotcomUserInfo } from './api/schemas'
import { WorkdotcomApi, type ShiftChange } from './api/workdotcom-api'
import { WorkdotcomError } from './api/workdotcom-error'
import { isActionable } from './models/availability-request'
import { toIsoWithOffset } from './models/location-time'
import { findNextSurvey } from './models/next-survey'
import type { ShiftDay } from './models/shift-day'
import { ShiftFacilityPlan } from './models/shift-facility-plan'
import { texts } from './texts'

declare module '../base/events' {
  interface Events {
    /** Requests a refetch of the home card's record, the only source of the sign-in state. */
    'workdotcom.refreshCard': undefined
  }
}

const POLL_PERIOD = 5 * MINUTE

/** The fetch state of one sign-in. A reset replaces the object, so that stale responses are ignored. */
interface Session {
  runningCycle?: Promise<void> | undefined
  needsAnotherCycle?: boolean
}

const refreshSdkCardContent = () => emit('workdotcom.refreshCard')

/** The user's Work.com data: wellness status, surveys, plans with their shifts, and availability requests. */
export const useWorkdotcom = defineStore('workdotcom', () => {
  /** True once the employee record has loaded. */
  const initialized = ref(false)
  /** True while `fetchAllWorkdotcomData` is in flight. */
  const pending = ref(false)
  const employee = shallowRef(new Employee())
  const shiftFacilityPlans = shallowRef<readonly ShiftFacilityPlan[]>([])
  const allAvailabilityRequests = shallowRef<readonly AvailabilityRequest[]>([])
  const userInfo = shallowRef<WorkdotcomUserInfo>({ name: '' })

  let session: Session = {}
  const poller = new Poller(fetchAllWorkdotcomData, () => POLL_PERIOD)

  async function load<T>(response: Promise<T>, commit: (data: T) => void) {
    const requestedIn = session
    const data = await response
    if (session === requestedIn) commit(data)
  }
  const fetchEmployee = () => load(WorkdotcomApi.getEmployee(), record => (employee.value = new Employee(record)))
  // Requests for the plans are numbered, so that a stale response cannot overwrite a newer one.
  let lastPlansRead = 0
  let displayedPlansRead = 0
  function fetchShiftFacilityPlans() {
    const read = ++lastPlansRead
    return load(WorkdotcomApi.getShiftFacilityPlans(), records => {
      if (read < displayedPlansRead) return
      displayedPlansRead = read
      shiftFacilityPlans.value = records.map(record => new ShiftFacilityPlan(record))
    })
  }
  const fetchAvailability = () =>
    load(WorkdotcomApi.getAvailability(), requests => (allAvailabilityRequests.value = requests))

  async function runCycle(own: Session) {
    const results = await Promise.allSettled([fetchEmployee(), fetchShiftFacilityPlans(), fetchAvailability()])
    if (session !== own) return
    initialized.value ||= results[0].status === 'fulfilled'
    const errors = results.flatMap(result => (result.status === 'rejected' ? [result.reason as unknown] : []))
    const workdotcomError = errors.find(error => error instanceof WorkdotcomError)
    if (workdotcomError) signOutAfter(workdotcomError)
    else refreshOnForbidden(errors, refreshSdkCardContent)
  }

  async function runCycles(own: Session) {
    pending.value = true
    do {
      own.needsAnotherCycle = false
      await runCycle(own)
    } while (own.needsAnotherCycle && session === own)
    own.runningCycle = undefined
    if (session === own) pending.value = false
  }

  /**
   * Fetches the employee, plans and availability. Calls made while it is in flight queue one more run. Never rejects.
   */
  function fetchAllWorkdotcomData(): Promise<void> {
    session.needsAnotherCycle = true
    return (session.runningCycle ??= runCycles(session))
  }

  /** Refetches after a successful write. Resolves to whether the refetch succeeded; never rejects. */
  async function reload(read: () => Promise<void>) {
    try {
      await read()
      return true
    } catch (error) {
      refreshOnForbidden([error], refreshSdkCardContent)
      return false
    }
  }

  async function changeShift({ planId, record }: ShiftDay, change: ShiftChange) {
    const own = session
    await WorkdotcomApi.patchShiftDay(planId, [change])
    if (session !== own || (await reload(fetchShiftFacilityPlans))) return
    // Applies the change locally because the refetch failed, so that the user does not submit it twice.
    const changed = { ...record, acceptanceStatus: change.updateAcceptanceStatus }
    shiftFacilityPlans.value = shiftFacilityPlans.value.map(plan =>
      plan.planId === planId ? plan.withShift(changed) : plan,
    )
  }

  const shiftDays = computed(() =>
    shiftFacilityPlans.value.flatMap(plan => plan.activeShiftDays).sort((a, b) => a.start - b.start),
  )

  return {
    initialized,
    pending,
    employee,
    nextSurvey: computed(() => findNextSurvey(employee.value.surveys)),
    userInfo,
    shiftFacilityPlans,
    shiftDays,
    nextReadyShiftDay: computed(() => shiftDays.value.find(shift => shift.accepted)),
    availabilityRequests: computed(() => allAvailabilityRequests.value.filter(isActionable)),
    selfSchedulingFacilityPlans: computed(() =>
      shiftFacilityPlans.value.filter(plan => plan.isSelfScheduled && !plan.hasEnded),
    ),
    managedFacilityPlans: computed(() =>
      shiftFacilityPlans.value.filter(plan => plan.isManaged && !plan.dueDatePassed),
    ),
    /** Compares as text, because an id from the URL is always a string. */
    findPlan: (planId: Id) => shiftFacilityPlans.value.find(plan => String(plan.planId) === planId),

    startPolling() {
      void poller.restart()
      load(WorkdotcomApi.getUserInfo(), info => (userInfo.value = info)).catch(() => {})
    },
    refreshState() {
      void fetchAllWorkdotcomData()
      refreshSdkCardContent()
    },
    reloadAvailability: () => reload(fetchAvailability),
    acceptShift: (shift: ShiftDay) =>
      changeShift(shift, {
        recordId: shift.recordId,
        startTime: toIsoWithOffset(shift.start, shift.timeZone),
        updateAcceptanceStatus: 'Accepted',
      }),
    rejectShift: (shift: ShiftDay) =>
      changeShift(shift, { recordId: shift.recordId, updateAcceptanceStatus: 'Rejected' }),
    reset() {
      poller.stop()
      session = {}
      initialized.value = false
      pending.value = false
      employee.value = new Employee()
      shiftFacilityPlans.value = []
      allAvailabilityRequests.value = []
      userInfo.value = { name: '' }
    },
  }
})

function signOutAfter({ message }: WorkdotcomError) {
  emit('toast.showToast', {
    id: 'salesforceError',
    title: t(texts.salesforceErrorToastTitle),
    description: escapeHtml(message),
    icon: { name: 'alert' },
    style: 'error',
  })
  WorkdotcomApi.logout().then(refreshSdkCardContent, () => {})
}
