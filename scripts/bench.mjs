// `npm run bench [name …]`: runs the benchmarks in `scripts/bench`, or only the named ones.
import { readdirSync } from 'node:fs'
import { join } from 'node:path'
import { build, chromium, install, root, run, tool } from './prepare.mjs'

install()
build()
const names = process.argv.slice(2)
for (const file of readdirSync(join(root, 'scripts/bench')))
  if (!names.length || names.includes(file.replace('.ts', '')))
    run(tool('tsx'), [`scripts/bench/${file}`], { CHROMIUM: chromium() })
