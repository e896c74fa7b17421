// `npm run shots`: pictures of the main screens, to be looked at after every visible change.
import { build, chromium, install, run, tool } from './prepare.mjs'

install()
build()
run(tool('tsx'), ['scripts/take-shots.ts'], { CHROMIUM: chromium() })
