/*
 * Runs the survey panel and its toast prompt against a fake server and fake timers. `open` puts a
 * requested survey in the store, mounts the panel and returns helpers that choose answers and
 * advance the clock. The choices pass through the panel to the store, whose requests are recorded
 * in order, so a test can tell a submitted survey from a dismissed one. Each test starts with a
 * new store.
 */
import { flushPromises, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import { emit } from '../../base/events'
import { ACTIONS, toastService } from '../../kit/toasts/toast-service'
import { followSurvey } from './survey-prompt'
import { useValidationSurvey } from './validation-survey-store'
import ValidationSurvey from './validation-survey.vue'

const ANSWER = 'POST /survey_response/'
const DISMISS = 'POST /survey_dismiss/'

beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
})
afterEach(() => vi.useRealTimers())

function open(reply: unknown = {}, followUp = '') {
  const { requests } = fakeServer({ [ANSWER]: reply, [DISMISS]: {} })
  const survey = useValidationSurvey()
  // Must come before mounting, because the panel's state reads the follow-up URL only once, during
  // setup.
  survey.updateStatus({ show_validation_survey: true, post_validation_survey_url: followUp })
  const submit = vi.spyOn(survey, 'submitSurvey')
  const panel = mount(ValidationSurvey, { attachTo: document.body })
  // Looks the inputs up on each call, since the question changes. The index of an input is its
  // answer value.
  const choose = (value: number) => panel.findAll('input')[value]!.trigger('change')
  const wait = async (ms: number) => {
    // Fires the due timers first, then lets the requests and renders they started finish.
    await vi.advanceTimersByTimeAsync(ms)
    await flushPromises()
  }
  return {
    requests,
    survey,
    panel,
    choose,
    wait,
    answers: () => submit.mock.calls.map(([answers]) => answers),
    isClosed: () => panel.emitted('close') !== undefined,
    answerAll: async () => {
      // 4 and 10 are the last of five and eleven options, and 0 checks that the lowest value
      // counts as an answer.
      for (const value of [4, 0, 10]) {
        await choose(value)
        await wait(1000)
      }
    },
  }
}

test('advances one second after the last choice, submits the answers, and closes after the thank-you message', async () => {
  const { requests, panel, choose, wait, answers, isClosed } = open()
  for (const value of [1, 2, 3]) {
    // This first choice would advance at 1000 ms, which is 100 ms after the second choice. Still
    // seeing the same question 999 ms after the second choice proves that the timer was restarted.
    await choose(0)
    await wait(900)
    await choose(value)
    await wait(999)
    expect(panel.get('[aria-current]').text()).toBe(String(value))
    await wait(1)
  }
  expect(answers()).toEqual([{ more_productive: 1, satisfaction: 2, nps: 3 }])
  expect(panel.get('[role=status]').text()).toContain('Thank you!')
  await wait(2999)
  expect(isClosed()).toBe(false)
  await wait(1)
  expect(isClosed()).toBe(true)
  // No dismissal follows, because closing after a successful submission counts as answered.
  expect(requests).toEqual([ANSWER])
})

test('arrow keys only move the focus between the answers, and Enter chooses one', async () => {
  const { panel, wait } = open()
  const options = panel.findAll<HTMLInputElement>('input').map(({ element }) => element)
  options[0]!.focus()
  const press = async (key: string) => {
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true })
    document.activeElement!.dispatchEvent(event)
    // Waits out the advance delay, so a key that had chosen an answer would show the next
    // question.
    await wait(1000)
    return event.defaultPrevented
  }
  expect([await press('ArrowRight'), await press('ArrowDown')], 'the browser would select the next one').toEqual([
    true,
    true,
  ])
  expect(document.activeElement).toBe(options[2])
  expect(panel.get('[aria-current]').text()).toBe('1')
  await press('Enter')
  expect(panel.get('[aria-current]').text()).toBe('2')
})

test('keeps the follow-up survey link when a later status clears it', async () => {
  const { survey, panel, wait, answerAll, isClosed } = open({}, 'https://birch.test/more')
  await answerAll()
  survey.updateStatus({ show_validation_survey: false, post_validation_survey_url: '' })
  // One millisecond short of the 10 seconds that the thank-you message stays when it has a link.
  // Without a link it would have closed after 3 seconds.
  await wait(9999)
  expect(panel.get('a').attributes('href')).toBe('https://birch.test/more')
  expect(isClosed()).toBe(false)
})

test('closing the survey dismisses it and submits no answers', async () => {
  const { requests, panel, choose, wait, isClosed } = open()
  await choose(2)
  await panel.get('.survey__close').trigger('click')
  expect(isClosed()).toBe(true)
  // Disposes the panel's scope, which clears the advance timer that the choice started.
  panel.unmount()
  await wait(5000)
  expect(requests).toEqual([DISMISS])
})

test('disables the answers while sending, and a response after unmounting does not close a newer survey', async () => {
  // Replaced by the promise's resolver in `open` below, so the test decides when the server
  // answers.
  let reply = (_: object) => {}
  const { survey, panel, wait, answerAll } = open(new Promise(resolve => (reply = resolve)))
  await answerAll()
  expect(panel.get('fieldset').element.disabled).toBe(true)
  panel.unmount()
  reply({})
  // Longer than both thank-you durations, so a close scheduled after unmounting would have cleared
  // `showSurvey` by now.
  await wait(20000)
  expect(survey.showSurvey).toBe(true)
})

// Statuses from 500 up get the network advice, lower ones only the request to try later.
test.each([
  [400, 'Please try again later.'],
  [503, 'Please make sure your device is connected to a network and try again later.'],
])('after a %i response shows "%s", and closing dismisses the survey', async (status, advice) => {
  const { requests, panel, answerAll } = open(status)
  await answerAll()
  expect(panel.get('[role=alert]').text()).toContain(advice)
  await panel.get('.survey__close').trigger('click')
  // A failed submission does not count as taken, so closing still reports a dismissal.
  expect(requests).toEqual([ANSWER, DISMISS])
})

test('closes when the server withdraws the survey, unless the answers were already submitted', async () => {
  // Both panels use the same store, so one withdrawal reaches a panel that is still asking and one
  // that has already sent its answers.
  const early = open()
  const late = open()
  await late.answerAll()
  for (const { survey } of [early, late])
    survey.updateStatus({ show_validation_survey: false, post_validation_survey_url: '' })
  await flushPromises()
  expect([early.isClosed(), late.isClosed()]).toEqual([true, false])
})

test('shows one prompt at a time, dismisses the survey on decline and opens it on approval', async () => {
  const { requests } = fakeServer({ [DISMISS]: {} })
  const survey = useValidationSurvey()
  // Only observes the calls: the real toast still opens, and `hideToast` settles its promise.
  const showToast = vi.spyOn(toastService, 'showToast')
  const answerPrompt = async (action: string) => {
    toastService.hideToast('validationSurveyPromptToast', { action })
    // Lets the prompt handle the action and clear its open flag, without which the next report
    // would be ignored.
    await vi.advanceTimersByTimeAsync(1000)
  }
  const report = (isWanted = true) =>
    emit('status-api.surveys.statusData', { show_validation_survey: isWanted, post_validation_survey_url: '' })
  followSurvey()
  report()
  report()
  expect([showToast.mock.calls.length, survey.showSurvey]).toEqual([1, false])
  await answerPrompt(ACTIONS.NOT_NOW)
  expect([survey.showSurvey, requests]).toEqual([false, [DISMISS]])
  report()
  await answerPrompt(ACTIONS.APPROVE)
  // The survey is already showing, so this report updates the store without a third toast.
  report()
  expect([showToast.mock.calls.length, survey.showSurvey]).toEqual([2, true])
  report(false)
  expect(survey.showSurvey).toBe(false)
})
