import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { randomBytes } from 'node:crypto'
import { readFile } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { createAppTerms } from '../middleware/app-terms'
import { isPageLoad } from '../session/login'
import { createSessions } from '../session/sessions'
import type { World } from '../world'
import { sendFile } from './files'

type Kind = 'web' | 'phone'

export interface PageOptions {
  /** Folders of built files. */
  pages?: { web?: string; phone?: string }
  /** Supplies the page from a development server instead of the build. */
  html?: (url: string, kind: Kind) => Promise<string>
  /** Passes GET requests that match no route to a development server. */
  fallback?: (request: IncomingMessage, response: ServerResponse) => void
  /** Sent with the web page. "{nonce}" stands for the nonce of the page's inline script. */
  contentSecurityPolicy?: string
}

/** This host name serves the phone build, standing in for the files that are bundled with the native app. */
const PHONE = /^phone\.birch\.localhost(:\d+)?$/
const PHONE_FILES = '/__phone'

export const toPhoneFiles = ({ headers, url = '/' }: IncomingMessage) =>
  PHONE.test(headers.host ?? '') ? PHONE_FILES + url : url

/** Routes for the app's HTML page and static files. */
export function pages(app: FastifyInstance, world: World, options: PageOptions) {
  const { pages: folders = {}, html, fallback, contentSecurityPolicy } = options

  async function sendPage(request: FastifyRequest, reply: FastifyReply, kind: Kind, context: object) {
    const folder = folders[kind]
    const page = html
      ? await html(request.originalUrl, kind)
      : folder && (await readFile(join(folder, 'index.html'), 'utf8').catch(() => null))
    if (!page) return reply.callNotFound()
    const { apiVersion } = world.of(createAppTerms)
    const settings = JSON.stringify(context).replaceAll('<', '\\u003c')
    const reports = `auraloRavenPublicDSN = 'http://demo@localhost:${request.socket.localPort}/1'`
    const nonce = randomBytes(16).toString('base64')
    if (kind === 'web' && contentSecurityPolicy)
      reply.header('content-security-policy', contentSecurityPolicy.replace('{nonce}', nonce))
    const script = `<script nonce="${nonce}">pageContext = ${settings}; ${reports}; auraloApiVersion = ${apiVersion}</script>`
    return reply
      .type('text/html; charset=utf-8')
      .header('cache-control', 'no-store')
      .send(page.replace('<!--page-context-->', () => script))
  }

  for (const address of ['/', '/app', '/app/*', '/kiosk'])
    app.get(address, { config: { open: true } }, (request, reply) => {
      const session = world.of(createSessions).find(request.cookies.session)
      if (!session) return reply.redirect(`/login/?next=${encodeURIComponent(request.url)}`)
      const firstPageAfterAuth = session.isFresh
      session.isFresh = false
      const context = {
        firstPageAfterAuth,
        iosAppUrl: 'https://apps.birch.test/ios',
        androidAppUrl: 'https://apps.birch.test/android',
        faqUrl: 'https://help.birch.test',
        assistantUrl: `http://${request.headers.host}/assistant`,
        supportEmail: 'help@birch.test',
        corporateSiteDomain: 'birch.localhost',
        analyticsURL: '/analytics',
        identityPlatform: '/identity',
        searchIndexURL: '',
      }
      return sendPage(request, reply, 'web', context)
    })

  // The app calls this to report that it still uses an outdated server URL.
  app.get('/serverURLBugTracking', { config: { open: true } }, (_request, reply) => reply.code(204).send())

  // Fake analytics and error reporting endpoints. Tests read the payloads from the request log.
  for (const address of ['/analytics/:kind', '/api/:project/envelope'])
    app.post(address, { config: { open: true } }, (_request, reply) => reply.send('1'))

  // A real phone reads the server's cookies natively. The fake phone in a desktop browser fetches them from here.
  app.get<{ Params: { name: string } }>('/__demo-phone/cookie/:name', ({ params, cookies }, reply) =>
    reply.type('text/plain').send(cookies[params.name] ?? ''),
  )

  // Browsers request this automatically.
  app.get('/favicon.ico', { config: { open: true } }, (_request, reply) => reply.code(204).send())

  app.get<{ Params: { '*': string } }>('/static/occupant/*', { config: { open: true } }, async (request, reply) => {
    if (folders.web && (await sendFile(folders.web, request.params['*'], request, reply))) return reply
    if (fallback) return reply.callNotFound()
    return reply.code(404).send({ error: 'no such file' })
  })

  const sendPhonePage = (request: FastifyRequest, reply: FastifyReply) => {
    const port = request.headers.host?.split(':')[1]
    const initialServerURL = `http://srv.birch.localhost${port ? `:${port}` : ''}`
    const identityPlatform = `${initialServerURL}/identity`
    return sendPage(request, reply, 'phone', {
      initialServerURL,
      corporateSiteDomain: 'birch.localhost',
      analyticsURL: `${initialServerURL}/analytics`,
      assistantUrl: `${initialServerURL}/assistant`,
      identityPlatform,
      searchIndexURL: initialServerURL,
    })
  }
  for (const address of [PHONE_FILES, `${PHONE_FILES}/index.html`])
    app.get(address, { config: { open: true } }, sendPhonePage)

  app.get<{ Params: { '*': string } }>(`${PHONE_FILES}/*`, { config: { open: true } }, async (request, reply) => {
    if (folders.phone && (await sendFile(folders.phone, request.params['*'], request, reply))) return reply
    if (isPageLoad(request.headers.accept)) return sendPhonePage(request, reply)
    if (fallback) return reply.callNotFound()
    return reply.code(404).send({ error: 'no such file' })
  })

  app.setNotFoundHandler((request, reply) => {
    if (fallback && request.method === 'GET') {
      reply.hijack()
      request.raw.url = request.originalUrl
      fallback(request.raw, reply.raw)
      return
    }
    world.reportUnexpected(`${request.method} ${request.originalUrl}`)
    return reply.code(501).send({ error: 'not implemented by the demo server' })
  })
}
