import type { FastifyInstance } from 'fastify'

/**
 * A phone's in-app browser reports its current URL to the app. The iframe that fakes it on desktop cannot, so this
 * script is injected into each page to post the URL to the parent.
 */
const script = `<script>{
parent.postMessage({ auraloPage: location.href }, '*')
addEventListener('message', ({ source, data }) => source === parent && Object.assign(window, data.auraloGlobals))
}</script>`

export function notifyPhoneBrowser(app: FastifyInstance): void {
  app.addHook('onSend', async (request, reply, body) => {
    const isPage = String(reply.getHeader('content-type')).startsWith('text/html')
    if (request.headers['sec-fetch-dest'] !== 'iframe' || !isPage || typeof body !== 'string') return body
    return body.replace(/<meta charset=[^>]*>/, meta => meta + script)
  })
}
