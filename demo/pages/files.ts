import type { FastifyReply, FastifyRequest } from 'fastify'
import { createHash } from 'node:crypto'
import { readFile, stat } from 'node:fs/promises'
import { extname, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress, constants, gzip } from 'node:zlib'

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.map': 'application/json; charset=utf-8',
  '.pdf': 'application/pdf',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.txt': 'text/plain; charset=utf-8',
  '.webmanifest': 'application/manifest+json',
  '.webp': 'image/webp',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
}
const SHRINKS = /^text|json|svg/
/** The build names its own files by their content: such a file never changes. */
const HASHED = /\/assets\/[^/]+-[\w-]{8}\.\w+$/

const encoders = {
  br: (data: Buffer) => promisify(brotliCompress)(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
  gzip: (data: Buffer) => promisify(gzip)(data),
}
type Encoding = keyof typeof encoders

interface Kept {
  changed: number
  data: Buffer
  tag: string
  shrunk: Partial<Record<Encoding, Promise<Buffer>>>
}
const kept = new Map<string, Kept>()

/** Reads a file once, and again after a new build. */
async function read(path: string): Promise<Kept | null> {
  const found = await stat(path).catch(() => null)
  if (!found?.isFile()) return null
  const known = kept.get(path)
  if (known?.changed === found.mtimeMs) return known
  const data = await readFile(path)
  const file = {
    changed: found.mtimeMs,
    data,
    tag: `W/"${createHash('sha1').update(data).digest('base64url')}"`,
    shrunk: {},
  }
  kept.set(path, file)
  return file
}

/** The place of an address inside a folder; null if it leads out of it. */
function locate(folder: string, address: string): string | null {
  const path = resolve(folder, `.${sep}${address}`)
  return path.startsWith(resolve(folder) + sep) && !path.includes('\0') ? path : null
}

/** Sends a file of a folder, compressed where that helps. False: there is none. */
export async function sendFile(
  folder: string,
  address: string,
  request: FastifyRequest,
  reply: FastifyReply,
): Promise<boolean> {
  const path = locate(folder, address)
  const file = path && (await read(path))
  if (!file) return false
  const type = TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream'
  reply
    .type(type)
    .header('etag', file.tag)
    .header('cache-control', HASHED.test(path) ? 'public, max-age=31536000, immutable' : 'no-cache')
  if (request.headers['if-none-match'] === file.tag) {
    await reply.code(304).send()
    return true
  }
  const accepted = request.headers['accept-encoding'] ?? ''
  const encoding = (['br', 'gzip'] as const).find(name => accepted.includes(name))
  if (!SHRINKS.test(type) || file.data.length < 1024) {
    await reply.send(file.data)
    return true
  }
  reply.header('vary', 'Origin, Accept-Encoding')
  if (encoding) reply.header('content-encoding', encoding)
  await reply.send(encoding ? await (file.shrunk[encoding] ??= encoders[encoding](file.data)) : file.data)
  return true
}
