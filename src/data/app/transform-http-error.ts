import { trackEvent } from '../../base/analytics'
import { statusOf } from '../../base/http'
import { texts } from './texts'

const messages: Record<number, string> = {
  0: texts.unreachable,
  404: texts.reload,
  500: texts.serverError,
  502: texts.buildingSilent,
  504: texts.buildingSilent,
}

/** The user-facing message for a failed request, not yet translated. */
export const transformHttpError = (error: unknown): string => messages[statusOf(error)] ?? texts.tryAgain

export function trackHttpError(name: string, error: unknown) {
  trackEvent('Error', {
    'Error Name': name,
    'Error Message': transformHttpError(error),
    'HTTP Status': statusOf(error),
  })
}
