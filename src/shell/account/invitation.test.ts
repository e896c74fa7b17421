/*
 * Runs the invitation form without a component, on fake timers and with a stubbed `fetch` that
 * records what would be sent. Each test edits the fields, moves the clock to control whether the
 * delayed validation has run, and then looks at the state, the errors and the recorded bodies.
 * `bodies` and `status` are shared between the stub and the tests, and are reset before each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope, nextTick } from 'vue'
import { setTranslations } from '../../base/translator'
import { useInvitation } from './use-invitation'

const bodies: Record<string, string>[] = []
let status = 200
beforeEach(() => {
  vi.useFakeTimers()
  bodies.length = 0
  status = 200
  // The stub reads `status` at call time, so a test can make one request fail and the next
  // succeed.
  vi.stubGlobal('fetch', (_url: string, { body }: { body: URLSearchParams }) => {
    bodies.push(Object.fromEntries(new URLSearchParams(body)))
    return Promise.resolve(new Response('{}', { status }))
  })
})
afterEach(() => vi.useRealTimers())

/**
 * The scope gives the form's watchers an owner outside a component. `run` returns undefined only
 * for a stopped scope, hence the `!`.
 */
const createForm = () => effectScope().run(useInvitation)!

test('sends the current input without waiting for the validation delay, and can retry after a failure', async () => {
  const { emails, message, state, send, startOver } = createForm()
  emails.text = 'a@b.test'
  // Both delays, 750 and 1000 ms, have passed, so the single address is validated. The edits below
  // get no timer run before `send`, which has to check them itself.
  await vi.advanceTimersByTimeAsync(2000)
  emails.text = 'a@b.test, c@d.test'
  message.text = 'Join us'
  status = 500
  await send()
  expect([state.value, emails.text]).toEqual(['failed', 'a@b.test, c@d.test'])
  status = 200
  await send()
  expect(state.value).toBe('sent')
  // The failed attempt and the retry send the same body, with the space after the comma gone from
  // the address list.
  expect(bodies).toEqual(Array(2).fill({ email_addresses: 'a@b.test,c@d.test', message: 'Join us' }))
  startOver()
  expect([state.value, emails.text, message.text.slice(0, 18)]).toEqual(['writing', '', 'Auralo is awesome!'])
})

test.each([
  ['a@b.test,,c@d.test', 'Join us', 'emails', 'Those email addresses'],
  ['a@b.test', ' ', 'message', 'Please enter a message'],
  ['a@b.test', 'x'.repeat(1001), 'message', 'Your message cannot be longer'],
  ['a@b.test', 'See https://b.test', 'message', 'Your message cannot contain'],
] as const)(
  'shows a validation error and sends nothing for addresses %j and message %j',
  async (addresses, text, field, expectedError) => {
    const form = createForm()
    form.emails.text = addresses
    form.message.text = text
    // Lets the field watchers run and start their timers, otherwise advancing the clock would find
    // nothing to fire.
    await nextTick()
    expect(form[field].error, 'no error while the user is typing').toBe('')
    await vi.advanceTimersByTimeAsync(1000)
    expect(form[field].error).toContain(expectedError)
    expect(form.canSend.value).toBe(false)
    // Calling `send` directly bypasses the disabled button and shows that validation alone stops
    // the request.
    await form.send()
    expect(bodies).toEqual([])
  },
)

test('translates the default message when the translations load after the page', () => {
  const { message } = createForm()
  const english = message.text
  // The message was never edited, so its getter translates the default text anew. An edited
  // message would stay as typed.
  setTranslations({ [english]: 'Auralo ist toll!' })
  expect(message.text).toBe('Auralo ist toll!')
  setTranslations({})
})
