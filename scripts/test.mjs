// `npm test`: installs what it needs, then runs every check and every test.
import { build, chromium, install, run, tool } from './prepare.mjs'

install()
const CHROMIUM = chromium()
run('node', ['scripts/check.mjs', '--all'], { CHROMIUM })
build()
run('node', ['scripts/size.mjs'])
run(tool('vitest'), ['run'], { CHROMIUM })
