// What every command needs first. Plain JavaScript, since nothing may be installed yet.
import { execFileSync, spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

export const root = join(import.meta.dirname, '..')
const at = path => join(root, path)

/** Runs a program to its end; a failure ends this one too. */
export function run(command, args = [], env = {}) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } })
  if (error) throw error
  if (status !== 0) process.exit(status ?? 1)
}

/** The programs of the installed packages. */
export const tool = name => at(`node_modules/.bin/${name}`)

/** A piece of work leaves a mark of what it was done with; the same again needs no work. */
function isDone(mark, state) {
  return existsSync(at(mark)) && readFileSync(at(mark), 'utf8') === state
}

export function install() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  if (major < 20 || (major === 20 && minor < 19)) {
    console.error(`This needs Node.js 20.19 or newer; here runs ${process.versions.node}.`)
    process.exit(1)
  }
  const mark = 'node_modules/.installed'
  const lock = createHash('sha256')
    .update(readFileSync(at('package-lock.json')))
    .digest('hex')
  if (isDone(mark, lock)) return
  console.log('Installing packages …')
  run('npm', ['ci', '--include=dev'])
  writeFileSync(at(mark), lock)
}

/** Builds the web page and the phone app, unless nothing has changed since the last time. */
export function build() {
  const sources = ['src', 'static'].flatMap(folder =>
    readdirSync(at(folder), { recursive: true }).map(file => join(folder, file)),
  )
  const environment = readdirSync(root).filter(file => file.startsWith('.env'))
  const files = [
    ...sources,
    ...environment,
    'index.html',
    'vite.config.ts',
    'scripts/translations.ts',
    'package-lock.json',
  ].sort()
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  const state = JSON.stringify([settings, files.map(file => [file, statSync(at(file)).mtimeMs])])
  const mark = 'dist/built.json'
  const isThere = ['web', 'phone'].every(name => existsSync(at(`dist/${name}/index.html`)))
  if (isThere && isDone(mark, state)) return
  console.log('Building …')
  // Asked for by a test, the build would otherwise take the libraries' slow versions.
  const env = { NODE_ENV: 'production' }
  for (const mode of ['production', 'phone']) run(tool('vite'), ['build', '--mode', mode, '--logLevel', 'warn'], env)
  mkdirSync(at('dist'), { recursive: true })
  writeFileSync(at(mark), state)
}

/** The path of a Chromium for tests and pictures; installs one where it may. */
export function chromium() {
  const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable']
  const found = () =>
    process.env.CHROMIUM ||
    (process.env.PATH ?? '')
      .split(delimiter)
      .flatMap(folder => names.map(name => join(folder, name)))
      .concat(['Chromium', 'Google Chrome'].map(name => `/Applications/${name}.app/Contents/MacOS/${name}`))
      .find(existsSync)
  if (!found() && process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium …')
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    const apt = (...args) => execFileSync('apt-get', ['-qq', ...args], { env, stdio: ['ignore', 'ignore', 'inherit'] })
    try {
      apt('update')
      apt('install', '-y', 'chromium')
    } catch {
      // Said below.
    }
  }
  if (found()) return found()
  console.error(
    'The browser tests need Chromium: install it (for example with "sudo apt-get install chromium"), or name its path in CHROMIUM.',
  )
  process.exit(1)
}
