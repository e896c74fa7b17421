import { statusOf } from './http'

export type Outcome = 'done' | 'failed' | 'unknown'

/**
 * Whether the server has refused an HTTP request. Otherwise it may have carried it out although its response is
 * missing: the connection failed, or a gateway in between gave up.
 */
export const isRefusal = (error: unknown) => ![0, 502, 504].includes(statusOf(error))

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
export async function findOutcome(isRefused: boolean, { isDone, isCancellation }: Check): Promise<Outcome> {
  if (isRefused && !isCancellation) return 'failed'
  const check = () => isDone().catch(() => undefined)
  let result = await check()
  if (result === false && !isRefused) {
    await new Promise(resolve => setTimeout(resolve, LATE_RESULT))
    result = await check()
  }
  if (result) return 'done'
  return isRefused ? 'failed' : 'unknown'
}
