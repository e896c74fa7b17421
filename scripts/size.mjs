// `npm run size`: prints the gzipped size of each file and checks the first screen against its budget.
import { readFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'
import { build, install, root } from './prepare.mjs'

/**
 * In bytes: 153,600 after gzip.
 */
const BUDGET = 150 * 1024

install()
build()
const dist = join(root, 'dist/web')
const manifest = JSON.parse(readFileSync(join(dist, 'manifest.json'), 'utf8'))
const size = file => gzipSync(readFileSync(join(dist, file))).length
const printSize = (name, bytes) => console.log(`${(bytes / 1024).toFixed(1).padStart(8)} KB  ${name}`)

/** A chunk with everything that it imports. */
function filesOf(key, seen = new Set()) {
  // A chunk already seen adds nothing, so shared imports count once and circular ones end.
  if (seen.has(key)) return []
  seen.add(key)
  // Only static imports are followed; chunks that load on demand stay out of the result.
  const { file, css = [], imports = [] } = manifest[key]
  return [file, ...css, ...imports.flatMap(each => filesOf(each, seen))]
}

const first = new Set(filesOf('index.html'))
/**
 * Each call starts with its own `seen`, so shared files come up repeatedly; the set keeps one of
 * each.
 */
const all = new Set(Object.keys(manifest).flatMap(key => filesOf(key)))
const code = [...all].filter(file => /\.(js|css)$/.test(file))

console.log('Loaded on demand (gzipped):')
for (const file of code.filter(file => !first.has(file))) printSize(file, size(file))
console.log('First screen:')
for (const file of first) printSize(file, size(file))
const total = [...first].reduce((sum, file) => sum + size(file), 0)
printSize(`total (budget: ${BUDGET / 1024} KB)`, total)
// A total of exactly the budget passes.
if (total > BUDGET) {
  console.error('The first screen is over its budget.')
  process.exit(1)
}
