// `npm test`: installs what it needs, then runs every check and every test; with a file's name, only that test.
import { chromium, install, run, tool } from './prepare.mjs'

install()
const files = process.argv.slice(2)
if (!files.length) {
  run('node', ['scripts/check.mjs', '--without-tests'])
  run('node', ['scripts/size.mjs'])
}
run(tool('vitest'), ['run', ...files], { CHROMIUM: chromium() })
