/*
 * Sends queries and record lookups to the search index over HTTP, with credentials taken from the
 * store at the time of each request. Failures of the exchange reach the caller as `HttpError`,
 * while absent credentials give a plain `Error` before anything is sent.
 */
import { HttpError } from '../../../base/http'
import type { Id } from '../../../base/records/common'
import { settings } from '../../../base/settings'
import { useAlgolia } from '../../user/algolia-store'

export type IndexParameters = Readonly<Record<string, string | number | readonly string[]>>

const LOAD_TIMEOUT = 25_000

/** The index is a third-party server, so requests carry neither the user's cookies nor their session token. */
async function requestIndex(path: string, optionsWith: (key: string) => RequestInit): Promise<unknown> {
  const { appId, token, masterIndex } = useAlgolia()
  if (!appId || !token || !masterIndex) throw new Error('The search index credentials are not loaded yet')
  const server = settings.searchIndexURL.replace('{appId}', encodeURIComponent(appId))
  const url = `${server}/1/indexes/${encodeURIComponent(masterIndex)}/${path}`
  // The headers are taken out so that they are merged with the fixed ones below. They must be a
  // plain object, since spreading a `Headers` instance copies no entries.
  const { headers, ...options } = optionsWith(token)
  const controller = new AbortController()
  const timer = setTimeout(() => controller.abort(), LOAD_TIMEOUT)
  try {
    const reply = await fetch(url, {
      ...options,
      credentials: 'omit',
      signal: controller.signal,
      headers: {
        'Content-Type': 'application/json; charset=UTF-8',
        'X-Algolia-Application-Id': appId,
        ...headers,
      },
    })
    if (!reply.ok) throw new HttpError(reply.status, url)
    // The `await` keeps reading the body inside the `try`, so the timeout still applies and
    // invalid JSON is converted too.
    return await reply.json()
  } catch (error) {
    // Status 0 stands for a request without a usable reply, such as a network failure or a
    // timeout.
    throw error instanceof HttpError ? error : new HttpError(0, url)
  } finally {
    clearTimeout(timer)
  }
}

export const searchIndex = {
  search(parameters: IndexParameters): Promise<unknown> {
    // Lists are joined with commas before encoding, and encoding keeps an "&" in the query from
    // starting a new parameter.
    const params = Object.entries(parameters).map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    return requestIndex('query', apiKey => ({
      method: 'POST',
      body: JSON.stringify({ params: params.join('&'), apiKey }),
    }))
  },
  getObject: (objectId: Id): Promise<unknown> =>
    requestIndex(encodeURIComponent(objectId), key => ({ headers: { 'X-Algolia-API-Key': key } })),
}
