/*
 * Holds a newly requested survey back behind a toast, while withdrawals and updates to a survey
 * that is already showing go straight to the store.
 */
import { on } from '../../base/events'
import { t } from '../../base/translator'
import { ACTIONS, toastService } from '../../kit/toasts/toast-service'
import { texts } from './texts'
import { useValidationSurvey } from './validation-survey-store'

/** When the server requests the survey, shows a toast first and opens the survey only if the user accepts. */
export function followSurvey() {
  let isPromptOpen = false
  on('status-api.surveys.statusData', surveys => {
    const survey = useValidationSurvey()
    if (!surveys.show_validation_survey || survey.showSurvey) return survey.updateStatus(surveys)
    if (isPromptOpen) return
    isPromptOpen = true
    const toast = {
      id: 'validationSurveyPromptToast',
      title: t(texts.prompt),
      description: t(texts.promptWhy),
      buttons: [{ text: t(texts.ok), action: ACTIONS.APPROVE }],
    }
    // Any action other than approval dismisses the survey. The flag is cleared either way, so a
    // later status can prompt again.
    void toastService
      .showToast(toast)
      .then(({ action }) => (action === ACTIONS.APPROVE ? survey.updateStatus(surveys) : survey.closeSurvey(false)))
      .finally(() => (isPromptOpen = false))
  })
}
