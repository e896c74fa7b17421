// Setup shared by the npm scripts. Plain JavaScript, since the packages may not be installed yet.
import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs'
import { delimiter, join } from 'node:path'

export const root = join(import.meta.dirname, '..')
const at = path => join(root, path)

/** Runs a command synchronously and exits this process if the command fails. */
export function run(command, args = [], env = {}) {
  const { status, error } = spawnSync(command, args, { cwd: root, stdio: 'inherit', env: { ...process.env, ...env } })
  if (error) throw error
  if (status !== 0) process.exit(status ?? 1)
}

/** The path of an installed package's executable. */
export const tool = name => at(`node_modules/.bin/${name}`)

/** Each step writes its inputs to a stamp file, and can be skipped while they are unchanged. */
function isUpToDate(stamp, state) {
  return existsSync(at(stamp)) && readFileSync(at(stamp), 'utf8') === state
}

export function install() {
  const [major, minor] = process.versions.node.split('.').map(Number)
  // The build tools do not support 21 and 23.
  const oldestMinor = { 20: 19, 22: 13 }
  if (major < 24 && !(minor >= oldestMinor[major])) {
    console.error(`Node.js 20.19+, 22.13+ or 24+ is required; found ${process.versions.node}.`)
    process.exit(1)
  }
  const stamp = 'node_modules/.installed'
  const lock = createHash('sha256')
    .update(readFileSync(at('package-lock.json')))
    .digest('hex')
  if (isUpToDate(stamp, lock)) return
  console.log('Installing packages …')
  run('npm', ['ci', '--include=dev'])
  writeFileSync(at(stamp), lock)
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
    'scripts/chunk-groups.ts',
    'scripts/licenses.ts',
    'scripts/precompress.ts',
    'scripts/translations.ts',
    'package-lock.json',
  ].sort()
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('VITE_'))
  const state = JSON.stringify([settings, files.map(file => [file, statSync(at(file)).mtimeMs])])
  const stamp = 'dist/built.json'
  const isBuilt = ['web', 'phone'].every(name => existsSync(at(`dist/${name}/index.html`)))
  if (isBuilt && isUpToDate(stamp, state)) return
  console.log('Building …')
  // Vitest sets NODE_ENV=test, which would bundle the libraries' slower development builds.
  const env = { NODE_ENV: 'production' }
  for (const mode of ['production', 'phone']) run(tool('vite'), ['build', '--mode', mode, '--logLevel', 'warn'], env)
  mkdirSync(at('dist'), { recursive: true })
  writeFileSync(at(stamp), state)
}

const onPath = names =>
  (process.env.PATH ?? '').split(delimiter).flatMap(folder => names.map(name => join(folder, name)))

/** Installs system packages if we run as root with apt. The caller checks whether they are there afterwards. */
function installWithApt(label, ...packages) {
  if (process.getuid?.() !== 0 || !existsSync('/usr/bin/apt-get')) return
  console.log(`Installing ${label} …`)
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
  const apt = (...args) => spawnSync('apt-get', ['-qq', ...args], { env, stdio: ['ignore', 'ignore', 'inherit'] })
  apt('update')
  apt('install', '-y', ...packages)
}

/** Returns the path of Chromium for tests and screenshots. Installs it if it is missing and we may. */
export function chromium() {
  const found = () =>
    process.env.CHROMIUM ||
    onPath(['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'])
      .concat(['Chromium', 'Google Chrome'].map(name => `/Applications/${name}.app/Contents/MacOS/${name}`))
      .find(existsSync)
  if (!found()) installWithApt('Chromium', 'chromium')
  if (found()) return found()
  console.error(
    'The browser tests need Chromium: install it (for example with "sudo apt-get install chromium"), or set its path in CHROMIUM.',
  )
  process.exit(1)
}

/** Returns whether the WebKit tests can run. Installs their packages if they are missing and we may. */
export function webKit() {
  const isInstalled = () => ['WebKitWebDriver', 'Xvfb'].every(name => onPath([name]).some(existsSync))
  if (!isInstalled()) installWithApt('WebKit', '--no-install-recommends', 'webkit2gtk-driver', 'xvfb')
  return isInstalled()
}
