import { computed, getCurrentScope, onScopeDispose, reactive, ref, watch } from 'vue'
import { emit } from '../../../base/events'
import { Poller } from '../../../base/poller'
import type { HomeCard } from '../../../base/records/cards'
import type { Id } from '../../../base/records/common'
import { t } from '../../../base/translator'
import { autoLockSeconds, countsAsUnlocked, readLockerContent, type ReservedLocker } from './locker'
import { texts } from './texts'
import { useCountdown } from './use-countdown'
import { useLockerAction } from './use-locker-action'

/** In ms. */
const STATUS_PERIOD = 10_000

interface LockerView {
  /** Reads a text to screen reader users. */
  announce: (text: string) => void
  /** Called when a view change has removed the focused button. */
  focusCard: () => void
}

const idsOf = ({ lockerId, lockerBankId }: ReservedLocker) => ({ lockerId, lockerBankId })

/** The state and actions of a locker card. Kept at card level, because any response can replace the displayed view. */
export function useLocker(card: () => HomeCard, view: LockerView) {
  // A response can arrive after the user has left the page, and must not start timers then.
  const scope = getCurrentScope()!
  const content = computed(() => readLockerContent(card()))
  const locker = computed(() => content.value.reservedLocker)
  const bankId = ref<Id>()
  const groupId = ref<Id>()

  const selecting = useLockerAction(card, 'SELECT_BANK')
  const reserving = useLockerAction(card, 'RESERVE')
  const unlocking = useLockerAction(card, 'UNLOCK')
  const releasing = useLockerAction(card, 'RELEASE')
  const checking = useLockerAction(card, 'STATUS')

  const countdown = useCountdown(() => void checking.refresh())
  const isUnlocked = computed(() => countsAsUnlocked(locker.value, countdown.secondsLeft.value))

  // Resets the form once a locker is booked, so that it is empty after a release, also one from another device.
  watch(locker, booked => {
    if (booked) bankId.value = groupId.value = undefined
  })

  const statusPoll = new Poller(checkStatus, () => STATUS_PERIOD)
  if (isUnlocked.value) statusPoll.postpone()
  onScopeDispose(() => statusPoll.stop())

  async function checkStatus(): Promise<void> {
    if (!locker.value) return statusPoll.stop()
    if ((await checking.send(idsOf(locker.value))) && !isUnlocked.value) statusPoll.stop()
  }

  async function selectBank(lockerBankId: Id) {
    bankId.value = lockerBankId
    groupId.value = undefined
    // Clears the selection on failure, because the listed groups still belong to the previous bank.
    if (!(await selecting.send({ lockerBankId }))) bankId.value = undefined
  }

  async function reserve() {
    if (bankId.value === undefined || groupId.value === undefined) return
    if (!(await reserving.send({ lockerGroupId: groupId.value, lockerBankId: bankId.value }))) return
    emit('toast.showToast', {
      id: 'lockerCardReserveSuccess',
      title: t(texts.toastSuccessReserved),
      icon: { name: 'confirm' },
      duration: 4000,
    })
    view.announce(t(texts.srNotifyOnReserveLocker))
    view.focusCard()
    if (scope.active) statusPoll.postpone()
  }

  async function unlock() {
    if (!locker.value || !(await unlocking.send(idsOf(locker.value)))) return
    if (!scope.active || !locker.value) return
    const duration = autoLockSeconds(locker.value)
    countdown.start(duration)
    if (duration) view.announce(t(texts.srNotifyOnAutolock, { duration }))
    statusPoll.postpone()
  }

  async function release() {
    if (!locker.value || !(await releasing.send(idsOf(locker.value)))) return
    view.announce(t(texts.srNotifyOnReleaseLocker))
    view.focusCard()
    statusPoll.stop()
  }

  return reactive({
    content,
    bankId,
    groupId,
    secondsLeft: countdown.secondsLeft,
    isUnlocked,
    isSelecting: selecting.isBusy,
    isReserving: reserving.isBusy,
    isUnlocking: unlocking.isBusy,
    isReleasing: releasing.isBusy,
    selectBank,
    selectGroup: (id: Id) => (groupId.value = id),
    reserve,
    unlock,
    release,
  })
}

export type LockerState = ReturnType<typeof useLocker>
