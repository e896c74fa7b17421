import { vi } from 'vitest'

/**
 * For tests of what asks the server. It answers by address (`'GET /whereami/'`) with a body, or with a status where a
 * number stands. Whatever it was not told fails with 500.
 */
export function fakeServer(replies: Record<string, unknown>) {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (url: string, { method }: RequestInit) => {
    const address = `${method} ${url}`
    asked.push(address)
    const reply = (await replies[address]) ?? 500
    return typeof reply === 'number' ? new Response('{}', { status: reply }) : new Response(JSON.stringify(reply))
  })
  return {
    replies,
    asked,
    /** Lets an address wait for its answer until the result is called with it. */
    answerLate: (address: string) => {
      let answer = (_: unknown) => {}
      replies[address] = new Promise(resolve => (answer = resolve))
      return answer
    },
  }
}
