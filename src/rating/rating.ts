import { reactive } from 'vue'
import { trackEvent } from '../base/analytics'
import { request, statusOf } from '../base/http'
import { modalizer } from '../kit/modals/modalizer'

const SURVEY = '/survey_response/'
const THANKS = 2000

export const rateWithComment = (satisfaction: number, comment: string) =>
  request('form', 'POST', SURVEY, {
    body: { type: 'satisfaction', satisfaction, other_text: comment },
    timeout: 30000,
  })

/** The row of stars on a page: what was chosen goes out at once, and a dialog says how that went. */
export const rateExperienceService = reactive({
  stars: 0,
  state: 'idle' as 'idle' | 'sending' | 'sent' | 'failed',
  /** Nobody answered, or the server is in trouble. */
  isNetworkError: false,

  async submitSurvey(stars: number) {
    if (this.state === 'sending') return
    this.stars = stars
    this.state = 'sending'
    // Nobody waits for a slow answer; after "Try again" it comes back with the next one.
    modalizer('rateExperienceModal').close()
    const body = { type: 'satisfaction', satisfaction: stars }
    try {
      await request('host', 'POST', SURVEY, { body })
      trackEvent('Rate Experience Submitted', body)
      this.state = 'sent'
      setTimeout(() => modalizer('rateExperienceModal').close(), THANKS)
    } catch (error) {
      const status = statusOf(error)
      this.isNetworkError = !status || status >= 500
      this.state = 'failed'
    }
    modalizer('rateExperienceModal').open()
  },

  /** Whoever closes the dialog gives a failed rating up. */
  resetData() {
    if (this.state !== 'sending') Object.assign(this, { stars: 0, state: 'idle' })
  },
})
