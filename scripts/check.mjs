// `npm run check [folder]`: types, lint, format, unused code and unit tests, side by side.
import { spawn } from 'node:child_process'
import { relative, resolve } from 'node:path'
import { install, root, tool } from './prepare.mjs'

const folders = process.argv
  .slice(2)
  .filter(argument => !argument.startsWith('--'))
  .map(folder => relative(root, resolve(folder)))
// `npm test` runs the tests itself, with the browser's.
const withTests = !process.argv.includes('--without-tests')
install()

const whole = folders.length === 0
const where = whole ? ['.'] : folders
const checks = [
  ['types', 'vue-tsc', '--pretty', 'false', '-p', 'tsconfig.json'],
  ['types of the tools', 'tsc', '--pretty', 'false', '-p', 'tsconfig.node.json'],
  ['lint', 'eslint', '--cache', '--cache-location', '.cache/eslint', '--max-warnings', '0', ...where],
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

/** Type errors of other folders are their owners' business. What explains an error stands indented below it. */
const concerns = output =>
  output
    .split(/\n(?=\S)/)
    .filter(error => folders.some(folder => error.startsWith(`${folder}/`) || error.startsWith(`${folder}(`)))
    .join('\n')

const results = await Promise.all(
  checks.map(
    ([name, program, ...args]) =>
      new Promise(resolve => {
        let output = ''
        const began = Date.now()
        const running = spawn(tool(program), args, { cwd: root, env: { ...process.env, FORCE_COLOR: '0' } })
        for (const stream of [running.stdout, running.stderr]) stream.on('data', text => (output += text))
        running.on('close', code => {
          const said = (whole || !program.endsWith('tsc') ? output : concerns(output)).trim()
          // A tool that ended without a word has not passed; one that found only other people's errors has.
          const passed = code === 0 || (output.trim() !== '' && said === '')
          console.log(`${passed ? '✓' : '✗'} ${name} (${((Date.now() - began) / 1000).toFixed(1)} s)`)
          if (!passed) console.log(said)
          else if (code !== 0) console.log('  (there are type errors in other folders)')
          resolve(passed)
        })
      }),
  ),
)
if (!results.every(Boolean)) process.exit(1)
