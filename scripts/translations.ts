import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Plugin } from 'vite'
import { languages } from '../src/base/languages.ts'

const source = join(import.meta.dirname, '../src')

/** Merges the features' translation files (such as `texts.de.json`) into one table for the language. */
function joinTranslations(language: string): string {
  const files = readdirSync(source, { recursive: true, encoding: 'utf8' })
  const tables = files
    .filter(file => file.endsWith(`texts.${language}.json`))
    .sort()
    .map(file => JSON.parse(readFileSync(join(source, file), 'utf8')) as Record<string, string>)
  return JSON.stringify(Object.assign({}, ...tables))
}

/** Vite plugin that emits the merged translation files in a build and serves them in development. */
export function translations(): Plugin {
  const fileName = (language: string) => `i18n/non-cached/locale-${language}.json`
  return {
    name: 'auralo:translations',
    generateBundle() {
      for (const language of languages)
        this.emitFile({ type: 'asset', fileName: fileName(language), source: joinTranslations(language) })
    },
    configureServer(server) {
      server.middlewares.use((request, response, next) => {
        const language = languages.find(each => request.url?.endsWith(fileName(each)))
        if (!language) return next()
        response.setHeader('Content-Type', 'application/json').end(joinTranslations(language))
      })
    },
  }
}
