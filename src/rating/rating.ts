/*
 * Posts satisfaction ratings to the survey endpoint, with a comment or as a bare star value. The
 * star flow reduces its request to one of three outcomes, shows that in a dialog, and posts the
 * same rating again if the dialog results in true.
 */
import { ref } from 'vue'
import { trackEvent } from '../base/analytics'
import { request, statusOf } from '../base/http'
import { modalizer } from '../kit/modals/modalizer'
import { openDialog } from '../kit/modals/open-dialog'

const SURVEY = '/survey_response/'
/** How long the thank-you dialog stays, in ms. */
const THANK_YOU_DURATION = 2000

export const rateWithComment = (satisfaction: number, comment: string) =>
  request('form', 'POST', SURVEY, {
    body: { type: 'satisfaction', satisfaction, other_text: comment },
    timeout: 30000,
  })

async function postRating(satisfaction: number) {
  const body = { type: 'satisfaction', satisfaction }
  try {
    await request('host', 'POST', SURVEY, { body })
  } catch (error) {
    // An error without a status, or with 503, is a network error; 404 is a plain error.
    const status = statusOf(error)
    return !status || status >= 500 ? 'network-error' : 'error'
  }
  trackEvent('Rate Experience Submitted', body)
  return 'sent'
}

/** The row of stars on a page: a rating is posted at once, and a dialog reports the outcome. */
export function useRateExperience() {
  const stars = ref(0)
  const isSending = ref(false)

  async function submitSurvey(rating: number): Promise<void> {
    // A second rating is dropped while one is being posted.
    if (isSending.value) return
    stars.value = rating
    isSending.value = true
    const outcome = await postRating(rating)
    isSending.value = false
    // Must be scheduled before the next line, which waits for the dialog's result.
    if (outcome === 'sent') setTimeout(() => modalizer('rateExperienceModal').close(), THANK_YOU_DURATION)
    if (await openDialog('rateExperienceModal', { outcome })) return submitSurvey(rating)
    stars.value = 0
  }

  return { stars, isSending, submitSurvey }
}
