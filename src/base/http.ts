import { wasCutOff } from './page-leave'
import { redactUrl } from './redact-url'

/**
 * How requests to an endpoint are encoded and handled. The endpoint determines the policy, not the caller.
 * - `json`: JSON bodies; the default for new endpoints
 * - `form`: multipart bodies
 * - `host`: form-encoded bodies (JSON with the `json` option); errors also go to the global `http.onError` handler,
 * which can end the session
 */
export type Policy = 'host' | 'json' | 'form'

export class HttpError extends Error {
  constructor(
    /** 0 when the server did not respond. */
    readonly status: number,
    readonly url: string,
    readonly body?: unknown,
    readonly statusText = '',
  ) {
    // Redacted because the message ends up in logs.
    super(status ? `${status} ${redactUrl(url)}` : `No answer from ${redactUrl(url)}`)
  }
}

export interface RequestOptions {
  body?: unknown
  /** Sends the body as JSON where the policy would not. */
  json?: boolean
  /**
   * In ms; 0 disables the timeout. The default is 25 s for GET and host-style requests. Other writes have no default
   * timeout, because on a slow network they may still reach the server.
   */
  timeout?: number
  signal?: AbortSignal
  /** For a repeated request: Chrome's cache holds it back while an identical one is pending. */
  skipsCache?: boolean
  /** The endpoint may redirect to an HTML page when it succeeds, as logout does. */
  allowHtml?: boolean
}

/** The HTTP status of an error. 0 if there was no response or the error is not an `HttpError`. */
export const statusOf = (error: unknown): number => (error instanceof HttpError ? error.status : 0)

interface Http {
  /** The building server's address; empty = the page's own server. */
  server: string
  token: () => string
  /** Set where the token is read asynchronously. Writes wait for it, because a missing token ends the session. */
  whenTokenKnown?: (() => Promise<void>) | undefined
  /** This field and the hooks below apply to host-style requests only. */
  headers: Record<string, string>
  onRequest?: () => void
  onResponse?: (reply: Response) => void
  onError?: (error: HttpError, path: string) => void
}

/** Configuration shared by all requests, filled in at startup. */
export const http: Http = { server: '', token: () => '', headers: {} }

/** The default timeout of reads, in ms. */
export const LOAD_TIMEOUT = 25000

/** Tests the body, not the Content-Type: some servers label every response as HTML. */
export const isHtmlDocument = (body: unknown) =>
  typeof body === 'string' &&
  /^\s*(<\?xml[^>]*>\s*)?(<!--(?:(?!-->).)*-->\s*)*<(!doctype html|html|head|body)[\s>]/is.test(body)

/** The browser resolves "." and ".." before it sends a request, which would then reach another endpoint. */
const hasDotSegment = (path: string) => /(^|\/)(\.|%2e){1,2}(\/|$)/i.test(path.split(/[?#]/)[0]!)

export async function request<T>(
  policy: Policy,
  method: 'GET' | 'POST' | 'PATCH',
  path: string,
  options: RequestOptions = {},
): Promise<T> {
  const url = `${http.server}/${path.replace(/^\//, '')}`
  // No record has such an id, so the caller gets the response to an unknown one.
  if (hasDotSegment(path)) throw new HttpError(404, url)
  const host = policy === 'host'
  const end = new AbortController()
  const startedAt = performance.now()
  const timeout = options.timeout ?? (host || method === 'GET' ? LOAD_TIMEOUT : 0)
  const timer = timeout ? setTimeout(() => end.abort(), timeout) : undefined
  const cancel = () => end.abort()
  if (options.signal?.aborted) cancel()
  options.signal?.addEventListener('abort', cancel)
  if (method !== 'GET' && http.whenTokenKnown) await http.whenTokenKnown()
  const token = http.token()
  const encoding = options.json ? 'json' : policy
  const sent = encode(encoding, options.body)
  try {
    if (host) http.onRequest?.()
    const reply = await fetch(url, {
      method,
      credentials: 'include',
      // Always revalidate: a cached response may belong to another user.
      cache: options.skipsCache ? 'no-store' : 'no-cache',
      signal: end.signal,
      headers: {
        ...(host ? http.headers : {}),
        ...(token ? { 'X-CSRFToken': token } : {}),
        ...(sent.type ? { 'Content-Type': sent.type } : {}),
      },
      ...(sent.body === undefined ? {} : { body: sent.body }),
    })
    const body = parse(await reply.text())
    if (!reply.ok) throw new HttpError(reply.status, url, body, reply.statusText)
    if (!options.allowHtml && isHtmlDocument(body)) {
      // A gateway or a captive portal responded with its own page, so the request never reached the server.
      if (reply.redirected || encoding === 'json') throw new HttpError(0, url)
      // The server itself may respond to a form with a page. A gateway would intercept this request as well.
      if (method === 'POST') await request('json', 'GET', '/whoami')
    }
    if (host) http.onResponse?.(reply)
    return body as T
  } catch (thrown) {
    const isUnanswered = !(thrown instanceof HttpError) && !end.signal.aborted
    if (method === 'GET' && isUnanswered && (await wasCutOff(startedAt))) return request(policy, method, path, options)
    const error = thrown instanceof HttpError ? thrown : new HttpError(0, url)
    if (host) http.onError?.(error, path)
    throw error
  } finally {
    clearTimeout(timer)
    options.signal?.removeEventListener('abort', cancel)
  }
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

function encode(policy: Policy, body: unknown): { body?: BodyInit; type?: string } {
  if (body === undefined) return {}
  if (policy === 'json') return { body: JSON.stringify(body), type: 'application/json;charset=utf-8' }
  if (policy === 'form') {
    const form = new FormData()
    for (const [name, value] of Object.entries(body as Record<string, string | Blob>)) form.append(name, value)
    return { body: form }
  }
  const ready = typeof body === 'string' || body instanceof Blob
  return { body: ready ? body : formEncode(body), type: 'application/x-www-form-urlencoded;charset=utf-8' }
}

/** `{a: 1, b: [2, 3], c: {d: 'x y'}}` becomes `a=1&b%5B0%5D=2&b%5B1%5D=3&c%5Bd%5D=x%20y`. */
function formEncode(value: unknown, key = ''): string {
  if (value === null || value === undefined) return ''
  if (typeof value !== 'object') return `${encodeURIComponent(key)}=${encodeURIComponent(String(value as string))}`
  return Object.entries(value)
    .map(([name, member]) => formEncode(member, key ? `${key}[${name}]` : name))
    .filter(Boolean)
    .join('&')
}
