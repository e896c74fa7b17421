import { computed, onScopeDispose, ref, watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { statusOf } from '../../base/http'
import { t } from '../../base/translator'
import { outsideAddress } from '../../kit/links/open-outside'
import { questions } from './questions'
import { texts } from './texts'
import { useValidationSurvey } from './validation-survey-store'

/** How long a choice can still be changed. */
const SECOND_THOUGHTS = 1000
const THANKS = 3000
const THANKS_WITH_LINK = 10000

/** One way through the questions: each answer leads to the next one, the last to the server. */
export function useSurvey(closed: () => void) {
  const survey = useValidationSurvey()
  const state = ref<'asking' | 'sending' | 'sent' | 'failed'>('asking')
  const current = ref(0)
  const answers = ref<Record<string, number>>({})
  const problem = ref('')
  // Taken now: by the time of the thanks the server speaks of another survey, or of none.
  const { additionalSurveyURL } = survey
  const followUp = additionalSurveyURL && outsideAddress(additionalSurveyURL)?.href

  let timer: number | undefined
  function after(delay: number, what: () => void) {
    clearTimeout(timer)
    timer = window.setTimeout(what, delay)
  }
  let isGone = false
  onScopeDispose(() => {
    clearTimeout(timer)
    isGone = true
  })

  function choose(value: number) {
    answers.value = { ...answers.value, [questions[current.value]!.name]: value }
    after(SECOND_THOUGHTS, () => {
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
    if (!isGone && state.value === 'sent') after(followUp ? THANKS_WITH_LINK : THANKS, close)
  }

  function close() {
    const isTaken = state.value === 'sent'
    trackEvent('Validation Survey Closed', { 'Survey Taken': isTaken })
    survey.closeSurvey(isTaken)
    closed()
  }

  // Answers that are on their way still get their thanks.
  watch(
    () => survey.showSurvey,
    isWanted => !isWanted && state.value === 'asking' && closed(),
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
