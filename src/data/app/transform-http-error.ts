/*
 * Turns a failed request into a message for the user and reports failures to analytics with that
 * same message.
 */
import { trackEvent } from '../../base/analytics'
import { HttpError, statusOf } from '../../base/http'
import { texts } from './texts'

/**
 * Any status not listed, such as 403, falls back to `texts.tryAgain`, as does an error that is no
 * `HttpError`.
 */
const messages: Record<number, string> = {
  0: texts.unreachable,
  404: texts.reload,
  500: texts.serverError,
  502: texts.buildingSilent,
  504: texts.buildingSilent,
}

/** The user-facing message for a failure, not yet translated. */
export const transformHttpError = (error: unknown): string =>
  (error instanceof HttpError && messages[error.status]) || texts.tryAgain

export function trackHttpError(name: string, error: unknown) {
  trackEvent('Error', {
    'Error Name': name,
    'Error Message': transformHttpError(error),
    'HTTP Status': statusOf(error),
  })
}
