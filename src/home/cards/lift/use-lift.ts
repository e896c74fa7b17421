/*
 * Holds the state of a lift card and sends its two actions, calling a lift and resetting the card
 * for a new call. The server's record is the source of the floors and the name, while `callStatus`
 * is a local copy that the actions change ahead of the server. Replies and refreshes both pass
 * through `applyRecord`, which updates that copy and reports new errors. Refreshes are ignored
 * while either action is running.
 */
import { looseObject } from 'valibot'
import { computed, ref, watch } from 'vue'
import { trackEvent } from '../../../base/analytics'
import { emit } from '../../../base/events'
import { id, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import type { Id } from '../../../base/records/common'
import { t } from '../../../base/translator'
import { deepEqual } from '../../../base/utils/object-utils'
import { naturalCompare } from '../../../base/utils/string-utils'
import { recordOf, text } from '../../../kit/cards/card-content'
import { useCardAction } from '../../../kit/cards/use-card-action'
import { showUnknownOutcomeToast } from '../../../kit/toasts/error-toast'
import { texts } from './texts'

const liftContent = recordOf({
  buildingfloors: listOf(looseObject({ id, shortname: text })),
  elevatorName: text,
  /** "NONE", "PENDING", "DONE" or "ERROR". */
  callStatus: text,
  errorReason: text,
})
const readLift = (card: HomeCard) => parseReply(liftContent, card.content)

/**
 * A map finds only the listed reasons, whereas indexing the object with a server string could also
 * hit inherited properties.
 */
const reasons = new Map<string, string>(Object.entries(texts.reasons))

function showLiftError(reason = '') {
  emit('toast.showToast', {
    id: 'elevatorError',
    title: t(texts.genericErrorTitle),
    description: t(reasons.get(reason) ?? texts.genericErrorDescription),
    icon: { name: 'alert' },
    style: 'error',
  })
}

/** The state and the actions of a lift card. */
export function useLift(card: () => HomeCard) {
  const content = computed(() => readLift(card()))
  // Natural order puts floor "2" before floor "10". The sort works on the new array from `map`, so
  // the card's content stays unchanged.
  const floors = computed(() =>
    content.value.buildingfloors
      .map(({ id, shortname }) => ({ name: shortname, val: id }))
      .sort((a, b) => naturalCompare(a.name, b.name)),
  )
  const source = ref<Id>()
  const destination = ref<Id>()
  /** The server's call status. The card's own actions update it without waiting for a refresh. */
  const callStatus = ref(content.value.callStatus)

  const calling = useCardAction(card, {
    onError(_, outcome) {
      // If the record still shows an earlier call's error, the next refresh must not report it again.
      callStatus.value = content.value.callStatus === 'ERROR' ? 'ERROR' : 'NONE'
      // With an unknown outcome the lift may have been called after all, so the message must not
      // claim a failure.
      if (outcome === 'unknown') showUnknownOutcomeToast()
      else showLiftError()
    },
  })
  // A failed reset stays silent, since `callNew` has already brought back the empty form.
  const resetting = useCardAction(card, { onError: () => {} })
  const isBusy = computed(() => calling.isBusy.value || resetting.isBusy.value)
  const canCall = computed(
    () => source.value !== undefined && destination.value !== undefined && source.value !== destination.value,
  )

  function applyRecord(record: HomeCard) {
    const { callStatus: status, errorReason } = readLift(record)
    // Compares with the old status, so it must run before the assignment below. PENDING to ERROR
    // shows a toast, but ERROR to ERROR does not.
    if (status === 'ERROR' && callStatus.value !== 'ERROR') showLiftError(errorReason)
    callStatus.value = status
  }
  watch(card, record => {
    // A refresh that arrives during an action is stale, and would restore the previous view.
    if (!isBusy.value) applyRecord(record)
  })

  async function sendFloors({ send }: typeof calling, isDone?: (record: HomeCard) => boolean) {
    // `callNew` clears both floors first, so its request carries two empty ids.
    const floorIds = { area_source_id: source.value ?? '', area_destination_id: destination.value ?? '' }
    const reply = await send({ id: card().id, ...floorIds }, isDone)
    if (reply) applyRecord(reply)
  }

  async function call() {
    // Taken before sending, because `content` follows the card and may change while the call is
    // running.
    const earlier = content.value
    const nameOf = (floorId: Id | undefined) => floors.value.find(({ val }) => val === floorId)?.name ?? ''
    // Besides showing progress at once, this lets an error in the reply count as new even if the
    // previous call also ended in ERROR.
    callStatus.value = 'PENDING'
    trackEvent('Call Elevator Click', { Source: nameOf(source.value), Destination: nameOf(destination.value) })
    // An unchanged record still shows the result of an earlier call.
    await sendFloors(calling, record => {
      const lift = readLift(record)
      return lift.callStatus !== 'NONE' && !deepEqual(lift, earlier)
    })
  }

  async function callNew() {
    // Must come before the reset below, or the event would report NONE instead of the status the
    // user saw.
    trackEvent('Call New Elevator Click', { Status: callStatus.value })
    callStatus.value = 'NONE'
    source.value = destination.value = undefined
    await sendFloors(resetting)
  }

  const elevatorName = computed(() => content.value.elevatorName)
  return { floors, source, destination, callStatus, elevatorName, isBusy, canCall, call, callNew }
}
