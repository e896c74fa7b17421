import type { FastifyInstance } from 'fastify'

/**
 * A phone's browser tells the app which page it shows. A frame in a desktop browser, which plays it, does not, so the
 * pages tell it themselves.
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
