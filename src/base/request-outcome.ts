import { statusOf } from './http'

export type Outcome = 'done' | 'failed' | 'unknown'

/**
 * How the server responded to a failed request.
 * - `refusal`: it has not carried out the request
 * - `crash`: it has stopped working on the request, but may have carried it out before
 * - `none`: the connection failed or a gateway in between gave up, so the server may still be working on it
 */
export type FailureResponse = 'refusal' | 'crash' | 'none'

export function responseOf(error: unknown): FailureResponse {
  const status = statusOf(error)
  if ([0, 502, 504].includes(status)) return 'none'
  return status >= 500 ? 'crash' : 'refusal'
}

/** Thrown by an action if nobody knows whether the server has carried it out. */
export class UnknownOutcomeError extends Error {}

interface Check {
  /**
   * Fetches the affected record again and tells whether it shows the result. False means not yet; undefined means that
   * the record cannot show it.
   */
  isDone: () => Promise<boolean | undefined>
  /** The server refuses to cancel what is already gone. That counts as done. */
  isCancellation?: boolean | undefined
}

/** In ms. The server may still be working on a request when the gateway or the app has stopped waiting for it. */
const LATE_RESULT = 5000

/**
 * Finds out whether the server has carried out a request that failed or got no response. Without a response, a missing
 * result proves nothing, because it may still follow. The outcome is 'unknown' then. Never rejects.
 */
export async function findOutcome(response: FailureResponse, { isDone, isCancellation }: Check): Promise<Outcome> {
  if (response === 'refusal' && !isCancellation) return 'failed'
  const check = () => isDone().catch(() => undefined)
  let result = await check()
  if (result === false && response === 'none') {
    await new Promise(resolve => setTimeout(resolve, LATE_RESULT))
    result = await check()
  }
  if (result) return 'done'
  return response === 'refusal' || (response === 'crash' && result === false) ? 'failed' : 'unknown'
}
