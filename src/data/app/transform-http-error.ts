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

/** A failed request in words for the user, in English. */
export const transformHttpError = (error: unknown): string => messages[statusOf(error)] ?? texts.tryAgain

export function trackHttpError(name: string, error: unknown) {
  trackEvent('Error', {
    'Error Name': name,
    'Error Message': transformHttpError(error),
    'HTTP Status': statusOf(error),
  })
}
