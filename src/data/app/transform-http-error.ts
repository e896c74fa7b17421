import { HttpError } from '../../base/http'
import { texts } from './texts'

const messages: Record<number, string> = {
  0: texts.unreachable,
  404: texts.reload,
  500: texts.serverError,
  502: texts.buildingSilent,
  504: texts.buildingSilent,
}

/** A failed request in words for the user, in English. */
export function transformHttpError(error: unknown): { status: number; message: string } {
  const status = error instanceof HttpError ? error.status : 0
  return { status, message: messages[status] ?? texts.tryAgain }
}
