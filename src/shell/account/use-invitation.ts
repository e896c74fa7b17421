import { computed, reactive, ref, watch, type Ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { request } from '../../base/http'
import { t } from '../../base/translator'
import { multiEmail, mustEscape, validateRequired } from '../../kit/forms/validation'
import { shareTexts as texts } from './texts'

const MAX_MESSAGE_LENGTH = 1000

/** A text field with a validation error. Validation runs `delay` ms after the last keystroke, or on `check()`. */
function createField(text: Ref<string>, delay: number, validate: (text: string) => string) {
  const error = ref('')
  const check = () => (error.value = validate(text.value))
  watch(text, (now, _before, onCleanup) => {
    // A corrected field must enable the button at once.
    if (!validate(now)) error.value = ''
    const timer = setTimeout(check, delay)
    onCleanup(() => clearTimeout(timer))
  })
  return reactive({ text, error, check })
}

function findMessageProblem(text: string) {
  if (!validateRequired(text)) return texts.empty
  if (text.length > MAX_MESSAGE_LENGTH) return texts.tooLong
  return mustEscape(text) ? texts.markup : ''
}

/** State of the form that invites coworkers by email. */
export function useInvitation() {
  const state = ref<'writing' | 'sending' | 'failed' | 'sent'>('writing')
  const emails = createField(ref(''), 1000, text => (multiEmail(text) ? '' : `${t(texts.oops)} ${t(texts.emailsHelp)}`))

  /** Undefined until the user edits the message, so that the default message follows the current language. */
  const customMessage = ref<string>()
  const text = computed({
    get: () => customMessage.value ?? t(texts.defaultMessage),
    set: text => (customMessage.value = text),
  })
  const message = createField(text, 750, text => {
    const problem = findMessageProblem(text)
    return problem && `${t(texts.error)} ${t(problem)}`
  })

  /** Validates immediately, because the delayed validation may not have seen the latest input yet. */
  async function send() {
    const errors = [emails.check(), message.check()]
    if (errors.some(Boolean)) return
    const addresses = multiEmail(emails.text)!
    state.value = 'sending'
    trackEvent('Invitation Sent', { 'Email Addresses': addresses, 'Invite Method': 'More' })
    try {
      await request('host', 'POST', '/invite/', {
        body: { message: message.text, email_addresses: addresses.join(',') },
      })
      state.value = 'sent'
    } catch {
      state.value = 'failed'
    }
  }

  function startOver() {
    emails.text = ''
    customMessage.value = undefined
    state.value = 'writing'
  }

  return {
    state,
    emails,
    message,
    canSend: computed(() => [emails, message].every(({ text, error }) => text.trim() !== '' && !error)),
    send,
    startOver,
  }
}
