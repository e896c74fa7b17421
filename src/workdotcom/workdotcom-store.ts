import { defineStore } from 'pinia'
import { computed, ref, shallowRef } from 'vue'
import { emit } from '../base/events'
import { Poller } from '../base/poller'
import type { Id } from '../base/records/common'
import { findOutcome, responseOf, UnknownOutcomeError } from '../base/request-outcome'
import { MINUTE } from '../base/time/time-zone'
import { t } from '../base/translator'
import { Employee, refreshOnForbidden } from '../data/workdotcom/employee'
import { escapeHtml } from '../kit/text/escape-html'
import type { AvailabilityRecord, AvailabilityRequest, WorkdotcomUserInfo } from './api/schemas'
import { WorkdotcomApi, type ShiftChange } from './api/workdotcom-api'
import { WorkdotcomError } from './api/workdotcom-error'
import { isActionable, isSameAnswer } from './models/availability-request'
import { toIsoWithOffset } from './models/location-time'
import { findNextSurvey } from './models/next-survey'
import type { ShiftDay } from './models/shift-day'
import { ShiftFacilityPlan } from './models/shift-facility-plan'
import { texts } from './texts'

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

  /** Rejects unless the server has carried out the change. `isDone` refetches the data that show it. */
  async function submit(change: Promise<unknown>, isDone: () => Promise<boolean | undefined>, isCancellation = false) {
    const own = session
    try {
      await change
    } catch (error) {
      const outcome = await findOutcome(error instanceof WorkdotcomError ? 'refusal' : responseOf(error), {
        isCancellation,
        async isDone() {
          const result = await isDone()
          return session === own ? result : undefined
        },
      })
      if (outcome === 'unknown') throw new UnknownOutcomeError()
      if (outcome === 'failed') {
        // The displayed data may be out of date, for example if a manager has withdrawn the shift.
        void isDone().catch(() => {})
        throw error
      }
    }
  }

  async function changeShift({ planId, record }: ShiftDay, change: ShiftChange) {
    const own = session
    const isCancellation = change.updateAcceptanceStatus === 'Rejected'
    async function isDone() {
      await fetchShiftFacilityPlans()
      const shifts = shiftFacilityPlans.value.find(plan => plan.planId === planId)?.shifts
      const shift = shifts?.find(({ recordId }) => recordId === change.recordId)
      return isCancellation ? !shift || shift.rejected : Boolean(shift?.accepted)
    }
    await submit(WorkdotcomApi.patchShiftDay(planId, [change]), isDone, isCancellation)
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
    async submitAvailability(planId: Id, answers: readonly AvailabilityRecord[]) {
      async function isDone() {
        await fetchAvailability()
        // The server may no longer list a request that has been answered.
        const saved = allAvailabilityRequests.value.find(request => request.planId === planId)?.availability
        return saved && answers.every(answer => saved.some(record => isSameAnswer(record, answer)))
      }
      await submit(WorkdotcomApi.patchAvailability(planId, answers), isDone)
      void reload(fetchAvailability)
    },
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
