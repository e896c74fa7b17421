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
  vi.stubGlobal('fetch', (_url: string, { body }: { body: URLSearchParams }) => {
    bodies.push(Object.fromEntries(new URLSearchParams(body)))
    return Promise.resolve(new Response('{}', { status }))
  })
})
afterEach(() => vi.useRealTimers())

const begin = () => effectScope().run(useInvitation)!

test('what stands there when somebody presses "Invite" is sent, however new it is', async () => {
  const { emails, message, state, send, startOver } = begin()
  emails.text = 'a@b.test'
  await vi.advanceTimersByTimeAsync(2000)
  emails.text = 'a@b.test, c@d.test'
  message.text = 'Join us'
  status = 500
  await send()
  expect([state.value, emails.text]).toEqual(['failed', 'a@b.test, c@d.test'])
  status = 200
  await send()
  expect(state.value).toBe('sent')
  expect(bodies).toEqual(Array(2).fill({ email_addresses: 'a@b.test,c@d.test', message: 'Join us' }))
  startOver()
  expect([state.value, emails.text, message.text.slice(0, 18)]).toEqual(['writing', '', 'Auralo is awesome!'])
})

test.each([
  ['a@b.test,,c@d.test', 'Join us', 'emails', 'Those email addresses'],
  ['a@b.test', ' ', 'message', 'Please enter a message'],
  ['a@b.test', 'x'.repeat(1001), 'message', 'Your message cannot be longer'],
  ['a@b.test', 'See https://b.test', 'message', 'Your message cannot contain'],
] as const)('nothing is sent to %j with %j', async (addresses, text, field, complaint) => {
  const form = begin()
  form.emails.text = addresses
  form.message.text = text
  await nextTick()
  expect(form[field].error, 'not while they type').toBe('')
  await vi.advanceTimersByTimeAsync(1000)
  expect(form[field].error).toContain(complaint)
  await form.send()
  expect(bodies).toEqual([])
})

test('a page that was there before its language still invites in that language', () => {
  const { message } = begin()
  const english = message.text
  setTranslations({ [english]: 'Auralo ist toll!' })
  expect(message.text).toBe('Auralo ist toll!')
  setTranslations({})
})
