import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { promisify } from 'node:util'
import { brotliCompress } from 'node:zlib'
import type { Plugin } from 'vite'

/**
 * Vite plugin that writes a ".br" file beside each script and style sheet, for the server to send as it is. Brotli's
 * best level is too slow to run per request, and saves about a tenth more.
 */
export function precompress(): Plugin {
  return {
    name: 'auralo:precompress',
    async writeBundle({ dir = '' }, bundle) {
      const paths = Object.keys(bundle)
        .filter(file => /\.(js|css)$/.test(file))
        .map(file => join(dir, file))
      await Promise.all(
        paths.map(async path => writeFile(`${path}.br`, await promisify(brotliCompress)(await readFile(path)))),
      )
    },
  }
}
