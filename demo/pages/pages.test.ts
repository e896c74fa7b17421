/*
 * Tests page and file serving over HTTP against two small builds written to a temporary folder.
 * The files must exist before the shared server starts, so the setup runs as top-level awaits. The
 * last test instead starts its own server with page and fallback callbacks in place of built
 * folders.
 */
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, expect, test } from 'vitest'
import { createDemoServer } from '../server'
import { as, sendRequest } from '../test-client'

const folder = await mkdtemp(join(tmpdir(), 'pages-'))
/**
 * 36 bytes repeated 60 times make 2160, above the 1024 bytes below which files are sent
 * uncompressed.
 */
const script = 'export const text = "one long text"\n'.repeat(60)
for (const kind of ['web', 'phone']) {
  await mkdir(join(folder, kind, 'assets'), { recursive: true })
  await writeFile(join(folder, kind, 'index.html'), `<title>${kind}</title><!--page-context-->`)
  // The eight characters after the hyphen make the name count as hashed, which earns the
  // `immutable` cache header.
  await writeFile(join(folder, kind, 'assets/main-a1B2c3D4.js'), script)
}
// Lies next to the served folders, so a single step up from either would reach it.
await writeFile(join(folder, 'secret.txt'), 'secret')
const pages = { web: join(folder, 'web'), phone: join(folder, 'phone') }
const { url, control, close } = await createDemoServer({ pages })
// The server stops before its folders disappear.
afterAll(async () => {
  await close()
  await rm(folder, { recursive: true })
})

test('the web page requires a session and sets firstPageAfterAuth only on the first load', async () => {
  const anonymous = await sendRequest(url, '/app/location?q=a&b=c')
  expect([anonymous.status, anonymous.headers.location]).toEqual([
    302,
    '/login/?next=%2Fapp%2Flocation%3Fq%3Da%26b%3Dc',
  ])
  const headers = as(control.session('ada'))
  const first = await sendRequest(url, '/app/location', { headers })
  expect(first.text).toMatch(
    /^<title>web<\/title><script nonce=".+">pageContext = \{"firstPageAfterAuth":true,.*auraloApiVersion = 1<\/script>$/,
  )
  // Reuses the same session, whose fresh flag the first load has cleared.
  expect((await sendRequest(url, '/kiosk', { headers })).text).toContain('"firstPageAfterAuth":false')
})

test('serves the phone build, and no API routes, on the phone host name', async () => {
  const headers = { host: 'phone.birch.localhost:4300' }
  const page = await sendRequest(url, '/', { headers })
  expect(page.text).toContain('<title>phone</title>')
  // The port comes from the Host header sent above, not from the port the server listens on.
  expect(page.text).toContain('"initialServerURL":"http://srv.birch.localhost:4300"')
  expect((await sendRequest(url, '/assets/main-a1B2c3D4.js', { headers })).text).toBe(script)
  expect((await sendRequest(url, '/whoami', { headers })).status).toBe(404)
})

test('compresses static files, supports browser caching and rejects path traversal', async () => {
  const path = '/static/occupant/assets/main-a1B2c3D4.js'
  // The server tries `br` before `gzip` whatever order the header has. No `.br` file exists here,
  // so it compresses the script itself.
  const sent = await sendRequest(url, path, { headers: { 'accept-encoding': 'gzip, br' } })
  expect(sent.headers).toMatchObject({
    'content-encoding': 'br',
    'cache-control': expect.stringContaining('immutable') as string,
  })
  expect(Number(sent.headers['content-length'])).toBeLessThan(200)
  const again = await sendRequest(url, path, { headers: { 'if-none-match': String(sent.headers.etag) } })
  expect([again.status, again.text]).toEqual([304, ''])
  // The double-encoded path is decoded only once, so it names a folder that does not exist. The
  // last entry is simply a missing file.
  for (const way of [
    '../secret.txt',
    '..%2Fsecret.txt',
    '%2e%2e/secret.txt',
    '%252e%252e/secret.txt',
    '%00',
    'none.js',
  ])
    expect((await sendRequest(url, `/static/occupant/${way}`)).status).toBe(404)
})

test('delegates pages and unknown GET requests to the development server', async () => {
  const server = await createDemoServer({
    html: (path, kind) => Promise.resolve(`${kind} ${path}<!--page-context-->`),
    fallback: (request, response) => response.end(`file ${request.url}`),
  })
  const get = async (path: string, headers = {}) => (await sendRequest(server.url, path, { headers })).text
  const phone = { host: 'phone.birch.localhost' }
  expect(await get('/app/home?q=1', as(server.control.session('ada')))).toMatch(/^web \/app\/home\?q=1<script /)
  expect(await get('/home', { ...phone, accept: 'text/html' })).toMatch(/^phone \/home<script /)
  // Without an `Accept` header for HTML this is no page load, so it reaches the fallback, with the
  // internal phone prefix removed from the URL again.
  expect(await get('/@vite/client', phone)).toBe('file /@vite/client')
  expect(await get('/static/occupant/src/main.ts?t=1')).toBe('file /static/occupant/src/main.ts?t=1')
  // Only GET requests are delegated. Others are reported as unexpected and answered with 501.
  expect((await sendRequest(server.url, '/nothing/', { method: 'POST' })).status).toBe(501)
  await server.close()
})
