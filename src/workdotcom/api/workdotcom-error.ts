import { optional, unknown } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import { recordOf, text } from '../../kit/cards/card-content'

/** A failure that Work.com reports in the body of a successful response. */
export class WorkdotcomError extends Error {
  constructor(
    message: string,
    readonly errorCode?: string,
  ) {
    super(message)
  }
}

const listedError = recordOf({ errorCode: text, message: text })
const outcome = recordOf({ isSuccess: optional(unknown()), errorMessage: text })

/** Returns the body unchanged, or throws the `WorkdotcomError` that it reports. */
export function checkProxyResponse(body: unknown): unknown {
  const { errorCode, message } = parseReply(listedError, Array.isArray(body) ? body[0] : undefined)
  if (errorCode) throw new WorkdotcomError(message, errorCode)
  const { isSuccess, errorMessage } = parseReply(outcome, body)
  if (isSuccess === false) throw new WorkdotcomError(errorMessage)
  return body
}
