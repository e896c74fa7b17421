import { defineStore } from 'pinia'
import { ref } from 'vue'
import { request } from '../../base/http'
import type { StatusReply } from '../../base/records/comfort'

/** Three quick questions about the app, which the server asks some users. */
export const useValidationSurvey = defineStore('validationSurvey', () => {
  const showSurvey = ref(false)
  /** A further survey, offered after this one. */
  const additionalSurveyURL = ref('')

  return {
    showSurvey,
    additionalSurveyURL,
    updateStatus(surveys: NonNullable<StatusReply['surveys']>) {
      showSurvey.value = surveys.show_validation_survey
      additionalSurveyURL.value = surveys.post_validation_survey_url
    },
    async submitSurvey(answers: Record<string, number>): Promise<void> {
      await request('form', 'POST', '/survey_response/', { body: { type: 'validation', version: 3, ...answers } })
    },
    /** Reports an unanswered survey as dismissed, so that the server does not request it again. */
    closeSurvey(isAnswered: boolean) {
      if (!isAnswered) request('form', 'POST', '/survey_dismiss/', { body: { type: 'validation' } }).catch(() => {})
      showSurvey.value = false
    },
  }
})
