// `npm test`: installs dependencies, then runs all checks and tests. Given file names, it runs only those tests.
import { chromium, install, run, tool, webKit } from './prepare.mjs'

install()
const files = process.argv.slice(2)
if (!files.length) {
  run('node', ['scripts/check.mjs', '--without-tests'])
  run('node', ['scripts/size.mjs'])
}
const hasWebKit = webKit()
run(tool('vitest'), ['run', ...files], { CHROMIUM: chromium(), WEBKIT: hasWebKit ? 'yes' : '' })
if (!hasWebKit) console.warn('The WebKit tests were skipped: they need the Linux packages webkit2gtk-driver and xvfb.')
