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
const COMPRESSIBLE = /^text|json|svg/
/** Matches build assets with a content hash in their name, which can be cached forever. */
const HASHED = /\/assets\/[^/]+-[\w-]{8}\.\w+$/

const encoders = {
  /** Prefers the file that the build has compressed. */
  br: (data: Buffer, path: string) =>
    readFile(`${path}.br`).catch(() =>
      promisify(brotliCompress)(data, { params: { [constants.BROTLI_PARAM_QUALITY]: 9 } }),
    ),
  gzip: (data: Buffer) => promisify(gzip)(data),
}
type Encoding = keyof typeof encoders

interface CachedFile {
  changed: number
  data: Buffer
  tag: string
  compressed: Partial<Record<Encoding, Promise<Buffer>>>
}
const cache = new Map<string, CachedFile>()

/** Reads a file through the cache. Rereads it when its modification time changes. */
async function read(path: string): Promise<CachedFile | null> {
  const found = await stat(path).catch(() => null)
  if (!found?.isFile()) return null
  const cached = cache.get(path)
  if (cached?.changed === found.mtimeMs) return cached
  const data = await readFile(path)
  const file = {
    changed: found.mtimeMs,
    data,
    tag: `W/"${createHash('sha1').update(data).digest('base64url')}"`,
    compressed: {},
  }
  cache.set(path, file)
  return file
}

/** Resolves a URL path inside a folder. Returns null if the path escapes the folder. */
function locate(folder: string, address: string): string | null {
  const path = resolve(folder, `.${sep}${address}`)
  return path.startsWith(resolve(folder) + sep) && !path.includes('\0') ? path : null
}

/** Sends a file from a folder, compressing larger text files. Returns false if the file does not exist. */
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
  if (!COMPRESSIBLE.test(type) || file.data.length < 1024) {
    await reply.send(file.data)
    return true
  }
  reply.header('vary', 'Origin, Accept-Encoding')
  if (encoding) reply.header('content-encoding', encoding)
  await reply.send(encoding ? await (file.compressed[encoding] ??= encoders[encoding](file.data, path)) : file.data)
  return true
}
