// `npm start` and `npm run dev`: serves the demo building and the app on one port.
import { build, install, root, tool } from './prepare.mjs'
import { spawn } from 'node:child_process'

const developing = process.argv.includes('--dev')
install()
if (!developing) build()
// Vite hot-reloads changes to the app; `tsx watch` restarts the server when the demo building changes.
const program = developing ? ['watch', '--clear-screen=false', 'scripts/dev.ts'] : ['demo/main.ts']
const running = spawn(tool('tsx'), program, { cwd: root, stdio: 'inherit' })
running.on('exit', code => process.exit(code ?? 0))
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => running.kill(signal))
