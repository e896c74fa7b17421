import { ref } from 'vue'
import { emit } from '../../../base/events'
import type { HomeCard } from '../../../base/records/cards'
import { t } from '../../../base/translator'
import { useCards } from '../../../data/cards/cards-store'
import { CARD_ACTION_TIMEOUT } from '../../../kit/cards/use-card-action'
import { tEscaped } from '../../../kit/text/escape-html'
import { ACTIONS } from '../../../kit/toasts/toast-service'
import { useIsMounted } from '../../../kit/use-is-mounted'
import { errorTextFor, readFormContent } from './facility-form'
import { texts } from './texts'

const SUCCESS_TOAST = 'work-request-card-success'
const ERROR_TOAST = 'work-request-card-error'

/** Hides an earlier request's toast that the user has seen. It would be taken for this request's. */
const hideSeenToast = (id: string) =>
  emit('toast.hideToast', { id, result: { action: ACTIONS.TIMEOUT }, onlySeen: true })

function showSuccessToast(workOrderId: string) {
  hideSeenToast(SUCCESS_TOAST)
  emit('toast.showToast', {
    id: SUCCESS_TOAST,
    title: t(texts.successTitle),
    description: tEscaped(texts.successDescription, { workOrderId }),
    ephemeral: false,
    icon: { name: 'confirm' },
  })
}

function showFailureToast(description: string) {
  emit('toast.showToast', {
    id: ERROR_TOAST,
    title: t(texts.notSent),
    description,
    ephemeral: false,
    icon: { name: 'alert' },
    style: 'error',
  })
}

/**
 * Sends the form. The request has no time limit, because photos take long to upload. Instead, the form can be closed
 * after a while, and a failure is then reported in a toast. `onSent` runs only while the form is open.
 */
export function useSubmission(card: HomeCard, onSent: () => void) {
  const cards = useCards()
  const isPending = ref(false)
  const canClose = ref(true)
  const submitError = ref('')
  const isOpen = useIsMounted()

  async function submit(body: object) {
    hideSeenToast(ERROR_TOAST)
    isPending.value = true
    canClose.value = false
    submitError.value = ''
    const timer = setTimeout(() => (canClose.value = true), CARD_ACTION_TIMEOUT)
    const update = { cardId: card.id, cardEndpoint: card.endpoint, cardData: { id: card.id, ...body } }
    const outcome = await cards.updateSdkCardContentWithEndpoint(update).then(readFormContent, () => undefined)
    clearTimeout(timer)
    isPending.value = false
    canClose.value = true

    if (outcome?.errorCode === 'NONE') {
      showSuccessToast(outcome.workOrderId)
      if (isOpen()) onSent()
    } else {
      submitError.value = t(errorTextFor(outcome?.errorCode))
      if (!isOpen()) showFailureToast(submitError.value)
    }
  }

  return { submit, isPending, canClose, submitError }
}
