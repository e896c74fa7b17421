/*
 * Checks how the past activity store normalizes the entries it is given, and when closing the
 * validation survey sends a request. Each test works on a fresh Pinia.
 */
import { createPinia, setActivePinia } from 'pinia'
import { beforeEach, expect, test, vi } from 'vitest'
import { usePastActivity } from '../status/past-activity-store'
import { useValidationSurvey } from './validation-survey-store'

beforeEach(() => setActivePinia(createPinia()))

const vote = { createdAt: 1, firstName: 'Ada', name: 'Ada Moss', type: 'toohot' }
const lights = { createdAt: 2, firstName: 'Bo', name: 'Bo Reed', level: 'high', duration: 60 }

// Covers snake_case and camelCase keys, a null entry, a single object instead of an array, and no
// value at all. An empty type or level counts as absent, and the third case also loses its
// duration along with the empty level.
test.each([
  [
    [{ created_at: 1, first_name: 'Ada', name: 'Ada Moss', type: 'toohot' }, null, lights],
    [vote, lights],
  ],
  [{ created_at: 2, first_name: 'Bo', name: 'Bo Reed', type: '', level_name: 'high', duration: 60 }, [lights]],
  [[{ ...vote, level: '', duration: 60 }], [vote]],
  [undefined, []],
])('past requests are read however the server writes them: %j', (entries, list) => {
  usePastActivity().replace(entries)
  expect(usePastActivity().list).toEqual(list)
})

test('only a survey that nobody answered is dismissed on the server', () => {
  const fetch = vi.fn().mockResolvedValue(new Response('{}', { status: 500 }))
  vi.stubGlobal('fetch', fetch)
  const survey = useValidationSurvey()
  survey.updateStatus({ show_validation_survey: true, post_validation_survey_url: '' })
  survey.closeSurvey(true)
  expect([survey.showSurvey, fetch.mock.calls.length]).toEqual([false, 0])
  survey.closeSurvey(false)
  // Checked without awaiting anything, so closeSurvey has to start the request synchronously.
  expect(fetch).toHaveBeenCalledExactlyOnceWith('/survey_dismiss/', expect.anything())
})
