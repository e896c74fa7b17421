import { vi } from 'vitest'

/**
 * Stubs `fetch` for tests. `replies` maps a request (`'GET /whereami/'`) to a JSON body, or to an HTTP status if the
 * value is a number. Unlisted requests fail with 500.
 */
export function fakeServer(replies: Record<string, unknown>) {
  const requests: string[] = []
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) => {
    const address = `${method} ${url}`
    requests.push(address)
    const reply = (await replies[address]) ?? 500
    return typeof reply === 'number' ? new Response('{}', { status: reply }) : new Response(JSON.stringify(reply))
  })
  return {
    replies,
    requests,
    /** Holds back the response to a request. Returns a function that sends the response. */
    deferReply: (address: string) => {
      let respond = (_: unknown) => {}
      replies[address] = new Promise(resolve => (respond = resolve))
      return respond
    },
  }
}

/** With fake timers, passes the wait for the late result of a request without response. Replies arrive in between. */
export async function passTenSeconds() {
  for (let second = 0; second < 10; second++) await vi.advanceTimersByTimeAsync(1000)
}
