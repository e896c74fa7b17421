import { computed, reactive, ref, watch, type Ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { request } from '../../base/http'
import { t } from '../../base/translator'
import { multiEmail, mustEscape, validateRequired } from '../../kit/forms/validation'
import { shareTexts as texts } from './texts'

const LONGEST = 1000

/** A text with what is wrong with it, which nobody is told while they still type. */
function createField(text: Ref<string>, patience: number, faultOf: (text: string) => string) {
  const error = ref('')
  const check = () => (error.value = faultOf(text.value))
  watch(text, (_now, _before, onCleanup) => {
    const timer = setTimeout(check, patience)
    onCleanup(() => clearTimeout(timer))
  })
  return reactive({ text, error, check })
}

/** The letter to coworkers. */
export function useInvitation() {
  const state = ref<'writing' | 'sending' | 'failed' | 'sent'>('writing')
  const emails = createField(ref(''), 1000, text => (multiEmail(text) ? '' : t(texts.emailsHelp)))

  /** Until the user writes their own, in whatever language the page then is. */
  const own = ref<string>()
  const text = computed({ get: () => own.value ?? t(texts.defaultMessage), set: text => (own.value = text) })
  const message = createField(text, 750, text => {
    if (!validateRequired(text)) return t(texts.empty)
    if (text.length > LONGEST) return t(texts.tooLong)
    return mustEscape(text) ? t(texts.markup) : ''
  })

  /** What stands there counts, however lately it was typed. */
  async function send() {
    const faults = [emails.check(), message.check()]
    if (faults.some(Boolean)) return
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
    own.value = undefined
    state.value = 'writing'
  }

  return {
    state,
    emails,
    message,
    canSend: computed(() => emails.text.trim() !== '' && message.text.trim() !== ''),
    send,
    startOver,
  }
}
