// `npm start` and `npm run dev`: the demo building with the app, on one address.
import { build, install, root, tool } from './prepare.mjs'
import { spawn } from 'node:child_process'

const developing = process.argv.includes('--dev')
install()
if (!developing) build()
// The app's own changes reach the page by themselves; those of the demo building start it anew.
const program = developing ? ['watch', '--clear-screen=false', 'scripts/dev.ts'] : ['demo/main.ts']
const running = spawn(tool('tsx'), program, { cwd: root, stdio: 'inherit' })
running.on('exit', code => process.exit(code ?? 0))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => running.kill(signal))
