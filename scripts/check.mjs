// `npm run check [folder]`: runs the type checks, lint, the format check, knip and the unit tests in parallel.
import { spawn } from 'node:child_process'
import { relative, resolve } from 'node:path'
import { install, root, tool } from './prepare.mjs'

const folders = process.argv
  .slice(2)
  .filter(argument => !argument.startsWith('--'))
  .map(folder => relative(root, resolve(folder)))
  .filter(folder => folder !== '')
// `npm test` passes this flag, because it runs the unit tests together with the browser tests.
const withTests = !process.argv.includes('--without-tests')
install()

const whole = folders.length === 0
const where = whole ? ['.'] : folders
// Each type check covers a whole project, so it runs only if a requested folder belongs to that project.
const isInApp = folder => /^src($|\/)/.test(folder)
const checksApp = whole || folders.some(isInApp)
const checksTools = whole || !folders.every(isInApp)
const checks = [
  ...(checksApp ? [['types', 'vue-tsc', '--pretty', 'false', '-p', 'tsconfig.json']] : []),
  ...(checksTools ? [['types of the tools', 'tsc', '--pretty', 'false', '-p', 'tsconfig.node.json']] : []),
  // No --cache: it would skip an unchanged file whose imports have changed their types.
  ['lint', 'eslint', '--max-warnings', '0', ...where],
  ['format', 'prettier', '--check', '--log-level', 'warn', ...where],
  ...(whole ? [['unused code', 'knip']] : []),
  ...(withTests
    ? [
        [
          'unit tests',
          'vitest',
          'run',
          '--project=unit',
          '--project=demo',
          ...(whole ? [] : [...folders, 'src/texts.test.ts']),
        ],
      ]
    : []),
]

/** Keeps only the type errors in the requested folders, each with its indented detail lines. */
const errorsInFolders = output =>
  output
    .split(/\n(?=\S)/)
    .filter(error => folders.some(folder => error.startsWith(`${folder}/`) || error.startsWith(`${folder}(`)))
    .join('\n')

const results = await Promise.all(
  checks.map(
    ([name, program, ...args]) =>
      new Promise(resolve => {
        let output = ''
        const startedAt = Date.now()
        const child = spawn(tool(program), args, { cwd: root, env: { ...process.env, FORCE_COLOR: '0' } })
        for (const stream of [child.stdout, child.stderr]) stream.on('data', text => (output += text))
        child.on('close', code => {
          const report = (whole || !program.endsWith('tsc') ? output : errorsInFolders(output)).trim()
          // A tool that fails without output has crashed. One that found errors only in other folders passes.
          const passed = code === 0 || (output.trim() !== '' && report === '')
          console.log(`${passed ? '✓' : '✗'} ${name} (${((Date.now() - startedAt) / 1000).toFixed(1)} s)`)
          if (!passed) console.log(report)
          else if (code !== 0) console.log('  (there are type errors in other folders)')
          resolve(passed)
        })
      }),
  ),
)
if (!results.every(Boolean)) process.exit(1)
