import { emit } from '../../base/events'
import type { StreamError } from '../../data/stream/messages'
import { escapeHtml } from '../../kit/text/escape-html'
import { toastLimits } from '../../kit/toasts/toast-service'

interface ToastTexts {
  title: string
  description: string
}

function describeFailure(general: ToastTexts, { errorMessage, errorDescription }: StreamError['responseMap']) {
  if (!errorMessage) return general
  return errorMessage.length > toastLimits.title
    ? { title: general.title, description: errorMessage }
    : { title: errorMessage, description: errorDescription ?? '' }
}

/**
 * Reports a failed booking action with the server's message, or with the translated `general` texts if there is none. A
 * message too long for the title is shown as the description, unless `notice` takes its place. A toast with a notice
 * stays until the user closes it. All texts are shown as plain text.
 */
export function showFailureToast(
  id: string,
  general: ToastTexts,
  failure: StreamError['responseMap'] = {},
  notice?: string,
) {
  const { title, description } = describeFailure(general, failure)
  emit('toast.showToast', {
    id,
    title,
    description: escapeHtml(notice ?? description),
    icon: { name: 'alert' },
    style: 'error',
    ephemeral: notice === undefined,
  })
}
