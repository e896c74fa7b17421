/*
 * Runs real Vite builds with the licenses plugin on a small project in a temporary folder, and
 * checks both the collected text and the failure for a package without a license file.
 */
import { mkdtemp, mkdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { build, type Rolldown } from 'vite'
import { licenses } from './licenses.ts'

/**
 * One package enters the bundle as a script, the other as a font through a style sheet. The font's
 * license is left out, so this project as it stands must fail.
 */
const project = {
  'main.js': "import './main.css'\nimport 'code'",
  'main.css': "@font-face { font-family: Font; src: url('font/font.woff2') }",
  'node_modules/code/package.json': '{ "name": "code", "version": "1.0.0" }',
  'node_modules/code/index.js': 'console.log(1)',
  'node_modules/code/LICENSE': 'License of the code',
  'node_modules/font/package.json': '{ "name": "font", "version": "2.0.0" }',
  'node_modules/font/font.woff2': 'font',
}

async function buildProject(files: Record<string, string>) {
  const root = await mkdtemp(join(tmpdir(), 'licenses-'))
  // Registered before anything is built, so the folder also goes away after the build that is
  // meant to fail.
  onTestFinished(() => rm(root, { recursive: true }))
  for (const [name, text] of Object.entries(files)) {
    await mkdir(dirname(join(root, name)), { recursive: true })
    await writeFile(join(root, name), text)
  }
  // The limit of 0 keeps the tiny font a separate asset. Inlined into the style sheet, it would be
  // missing from the bundle's files that the plugin looks through.
  const options = { write: false, assetsInlineLimit: 0, rolldownOptions: { input: join(root, 'main.js') } }
  const result = await build({ root, configFile: false, logLevel: 'silent', plugins: [licenses()], build: options })
  const { output } = result as Rolldown.RolldownOutput
  const file = output.find(({ fileName }) => fileName === 'licenses.txt')
  return file?.type === 'asset' ? file.source : undefined
}

test('collects the licenses of scripts and fonts, and fails for a package without one', async () => {
  await expect(buildProject(project)).rejects.toThrow('font has no license file')
  const text = await buildProject({ ...project, 'node_modules/font/LICENSE': 'License of the font' })
  expect(text).toMatch(/License of the code[^]*License of the font/)
})
