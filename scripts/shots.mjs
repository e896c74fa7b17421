// `npm run shots [name …]`: screenshots of the screens in `scripts/shots`, to review after every visible change.
import { build, chromium, install, run, tool } from './prepare.mjs'

install()
build()
run(tool('tsx'), ['scripts/take-shots.ts', ...process.argv.slice(2)], { CHROMIUM: chromium() })
