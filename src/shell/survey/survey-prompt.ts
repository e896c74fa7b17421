import { on } from '../../base/events'
import { t } from '../../base/translator'
import { ACTIONS, toastService } from '../../kit/toasts/toast-service'
import { texts } from './texts'
import { useValidationSurvey } from './validation-survey-store'

/** Asks first whether the user has a moment for the survey. */
export function followSurvey() {
  let asking = false
  on('status-api.surveys.statusData', surveys => {
    const survey = useValidationSurvey()
    if (!surveys.show_validation_survey || survey.showSurvey) return survey.updateStatus(surveys)
    if (asking) return
    asking = true
    const toast = {
      id: 'validationSurveyPromptToast',
      title: t(texts.prompt),
      description: t(texts.promptWhy),
      buttons: [{ text: t(texts.ok), action: ACTIONS.APPROVE }],
    }
    void toastService
      .showToast(toast)
      .then(({ action }) => (action === ACTIONS.APPROVE ? survey.updateStatus(surveys) : survey.closeSurvey(false)))
      .finally(() => (asking = false))
  })
}
