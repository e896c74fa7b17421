import { readFile } from 'node:fs/promises'
import { createServer as createHttpServer, type IncomingMessage } from 'node:http'
import { join } from 'node:path'
import { createServer, type InlineConfig } from 'vite'
import { openBuilding } from '../demo/open-building'

const { PORT = '4300', BUILDING_SERVER } = process.env
const index = join(import.meta.dirname, '../index.html')

const vite = (config: InlineConfig) => createServer({ appType: 'mpa', clearScreen: false, ...config })
const page = async (server: Awaited<ReturnType<typeof vite>>, url: string) =>
  server.transformIndexHtml(url, await readFile(index, 'utf8'))

/** Serves the demo building with the web and phone builds, both with hot reload. */
async function developWithDemo() {
  // The phone build loads its translations from the web build's server, which is a different origin.
  const cors = { origin: true, credentials: true }
  const [web, phone] = await Promise.all(
    ['development', 'phone'].map((mode, index) =>
      vite({
        mode,
        server: { middlewareMode: true, cors, ws: { host: 'localhost', port: Number(PORT) + 1000 + index } },
      }),
    ),
  )
  const isPhone = ({ headers }: IncomingMessage) => headers.host?.startsWith('phone.') ?? false
  await openBuilding({
    html: (address, kind) => page((kind === 'phone' ? phone : web)!, address),
    fallback: (request, response) => (isPhone(request) ? phone : web)!.middlewares(request, response),
  })
}

/** Serves the web build locally and proxies all other requests to a real building server. */
async function developAgainst(target: string) {
  const server = createHttpServer()
  const web = await vite({
    server: {
      middlewareMode: { server },
      proxy: {
        // Proxies everything except the app's own files. Translations come from the building server.
        '^/(?!static/occupant/(?!i18n/))': {
          target,
          changeOrigin: true,
          cookieDomainRewrite: '',
          headers: { origin: new URL(target).origin, referer: target },
          ws: true,
        },
      },
    },
  })
  server.on('request', (request, response) => {
    const { url = '/', headers } = request
    if (!/^\/(app\/.*|kiosk)?(\?|$)/.test(url)) return web.middlewares(request, response)
    void (async () => {
      // The building server checks the session and redirects to its login page if there is none.
      const cookie = headers.cookie ?? ''
      const upstream = await fetch(new URL(url, target), {
        headers: { accept: 'text/html', cookie },
        redirect: 'manual',
      })
      const login = upstream.headers.get('location')
      if (login) response.writeHead(302, { location: login.replace(new URL(target).origin, '') }).end()
      else response.setHeader('content-type', 'text/html').end(await page(web, url))
    })().catch((error: unknown) => response.writeHead(502).end(String(error)))
  })
  server.listen(Number(PORT), 'localhost', () =>
    console.log(`\n  Auralo is ready: http://localhost:${PORT}\n  Building server: ${target}\n`),
  )
}

await (BUILDING_SERVER ? developAgainst(BUILDING_SERVER) : developWithDemo())
