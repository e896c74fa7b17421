import { computed, onScopeDispose, ref, watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { statusOf } from '../../base/http'
import { t } from '../../base/translator'
import { outsideAddress } from '../../kit/links/open-outside'
import { questions } from './questions'
import { texts } from './texts'
import { useValidationSurvey } from './validation-survey-store'

/** In ms. How long a choice can still be changed before the survey advances. */
const ADVANCE_DELAY = 1000
const THANKS_DURATION = 3000
const THANKS_WITH_LINK_DURATION = 10000

/** State of one run of the survey: each answer advances to the next question, and the last one submits. */
export function useSurvey(onClose: () => void) {
  const survey = useValidationSurvey()
  const state = ref<'asking' | 'sending' | 'sent' | 'failed'>('asking')
  const current = ref(0)
  const answers = ref<Record<string, number>>({})
  const problem = ref('')
  // Read now, because a status update may replace or clear the URL before the thank-you message shows.
  const { additionalSurveyURL } = survey
  const followUp = additionalSurveyURL && outsideAddress(additionalSurveyURL)?.href

  let timer: number | undefined
  function schedule(delay: number, callback: () => void) {
    clearTimeout(timer)
    timer = window.setTimeout(callback, delay)
  }
  let isDisposed = false
  onScopeDispose(() => {
    clearTimeout(timer)
    isDisposed = true
  })

  function choose(value: number) {
    answers.value = { ...answers.value, [questions[current.value]!.name]: value }
    schedule(ADVANCE_DELAY, () => {
      if (current.value < questions.length - 1) current.value++
      else void submit()
    })
  }

  async function submit() {
    state.value = 'sending'
    try {
      await survey.submitSurvey(answers.value)
      state.value = 'sent'
    } catch (error) {
      const status = statusOf(error)
      problem.value = t(!status || status >= 500 ? texts.networkError : texts.tryAgain)
      state.value = 'failed'
    }
    if (!isDisposed && state.value === 'sent') schedule(followUp ? THANKS_WITH_LINK_DURATION : THANKS_DURATION, close)
  }

  function close() {
    const isTaken = state.value === 'sent'
    trackEvent('Validation Survey Closed', { 'Survey Taken': isTaken })
    survey.closeSurvey(isTaken)
    onClose()
  }

  // Close when the server withdraws the survey, unless the answers were already submitted.
  watch(
    () => survey.showSurvey,
    isWanted => !isWanted && state.value === 'asking' && onClose(),
  )

  return {
    state,
    problem,
    followUp,
    current,
    question: computed(() => questions[current.value]!),
    answer: computed(() => answers.value[questions[current.value]!.name]),
    choose,
    close,
  }
}
