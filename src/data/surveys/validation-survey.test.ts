/*
 * Checks that closing the validation survey hides it, and that only closeSurvey(false) posts a
 * dismissal.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test, vi } from 'vitest'
import { useValidationSurvey } from './validation-survey-store'

test('only a survey that nobody answered is dismissed on the server', () => {
  setActivePinia(createPinia())
  const fetch = vi.fn().mockResolvedValue(new Response('{}', { status: 500 }))
  vi.stubGlobal('fetch', fetch)
  const survey = useValidationSurvey()
  survey.updateStatus({ show_validation_survey: true, post_validation_survey_url: '' })
  survey.closeSurvey(true)
  expect([survey.showSurvey, fetch.mock.calls.length]).toEqual([false, 0])
  // The survey is already hidden by the first call, yet this one still sends the request. The 500
  // reply does not matter to the assertion.
  survey.closeSurvey(false)
  expect(fetch).toHaveBeenCalledExactlyOnceWith('/survey_dismiss/', expect.anything())
})
