import { readdir, readFile } from 'node:fs/promises'
import { join, resolve } from 'node:path'
import type { Plugin } from 'vite'

const PACKAGE = /^(.*\/)?node_modules\/(@[^/]+\/)?[^/]+/
const LICENSE = /^(licen[sc]e|copying|notice)/i

interface Manifest {
  name: string
  version: string
}

/**
 * Vite plugin that emits `licenses.txt`, the license texts of all packages whose code, styles, icons or fonts are in
 * the build. Vite's own `build.license` leaves out fonts, and packages without a license file would pass unnoticed.
 */
export function licenses(): Plugin {
  let root = ''

  async function licenseOf(path: string) {
    const { name, version } = JSON.parse(await readFile(join(path, 'package.json'), 'utf8')) as Manifest
    const files = (await readdir(path)).filter(file => LICENSE.test(file)).sort()
    if (!files.length) throw new Error(`${name} has no license file. Clear up whether the app may include it.`)
    const texts = await Promise.all(files.map(file => readFile(join(path, file), 'utf8')))
    return [`${name} ${version}`, ...texts.map(text => text.trim())].join('\n\n')
  }

  return {
    name: 'auralo:licenses',
    configResolved(config) {
      root = config.root
    },
    async generateBundle(_, bundle) {
      const sources = Object.values(bundle).flatMap(file =>
        file.type === 'chunk' ? file.moduleIds : file.originalFileNames,
      )
      // Modules have absolute paths, but images and fonts relative ones.
      const folders = new Set(
        sources.flatMap(source => PACKAGE.exec(source)?.[0] ?? []).map(path => resolve(root, path)),
      )
      const texts = await Promise.all([...folders].map(licenseOf))
      const source = texts.sort().join(`\n\n${'-'.repeat(80)}\n\n`)
      this.emitFile({ type: 'asset', fileName: 'licenses.txt', source })
    },
  }
}
