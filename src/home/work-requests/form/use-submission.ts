import { ref } from 'vue'
import { emit } from '../../../base/events'
import type { HomeCard } from '../../../base/records/cards'
import { responseOf } from '../../../base/request-outcome'
import { t } from '../../../base/translator'
import { useCards } from '../../../data/cards/cards-store'
import { CARD_ACTION_TIMEOUT } from '../../../kit/cards/use-card-action'
import { tEscaped } from '../../../kit/text/escape-html'
import { ACTIONS } from '../../../kit/toasts/toast-service'
import { useIsMounted } from '../../../kit/use-is-mounted'
import { errorTextFor, readFormContent, type FormContent } from './facility-form'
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

function showErrorToast(title: string, description: string) {
  emit('toast.showToast', {
    id: ERROR_TOAST,
    title,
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
  const address = { cardId: card.id, cardEndpoint: card.endpoint }

  /**
   * Resolves to undefined if nobody knows whether the request was sent. The card cannot tell either: an ID that it shows
   * may belong to a request that the user has sent on another device.
   */
  async function send(body: object): Promise<Pick<FormContent, 'errorCode' | 'workOrderId'> | undefined> {
    const update = { ...address, cardData: { id: card.id, ...body }, keepsContent: true }
    try {
      return readFormContent(await cards.updateSdkCardContentWithEndpoint(update))
    } catch (error) {
      return responseOf(error) === 'none' ? undefined : { errorCode: '', workOrderId: '' }
    }
  }

  async function submit(body: object) {
    hideSeenToast(ERROR_TOAST)
    isPending.value = true
    canClose.value = false
    submitError.value = ''
    const timer = setTimeout(() => (canClose.value = true), CARD_ACTION_TIMEOUT)
    const outcome = await send(body)
    clearTimeout(timer)
    isPending.value = false
    canClose.value = true

    if (outcome?.errorCode === 'NONE') {
      showSuccessToast(outcome.workOrderId)
      if (isOpen()) onSent()
    } else {
      const title = t(outcome ? texts.notSent : texts.noResponse)
      const description = t(outcome ? errorTextFor(outcome.errorCode) : texts.maybeSent)
      submitError.value = outcome ? description : `${title}. ${description}`
      if (!isOpen()) showErrorToast(title, description)
    }
  }

  return { submit, isPending, canClose, submitError }
}
