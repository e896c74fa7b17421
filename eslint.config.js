import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import globals from 'globals'
import { readdirSync } from 'node:fs'
import ts from 'typescript-eslint'

const common = ['base', 'data', 'kit', 'shell', 'startup']
/** Every other folder of the app is a feature. */
const features = readdirSync('src', { withFileTypes: true })
  .filter(entry => entry.isDirectory() && !common.includes(entry.name))
  .map(entry => entry.name)

/** A folder may import from itself and from the folders below it. */
const folder = (target, ...below) => ({
  target: `./src/${target}`,
  from: './src',
  except: [...new Set([target, ...below])].map(name => `./${name}`),
  message: 'A folder knows only those below it: base, data, kit, features, shell, startup.',
})

const timeZones = { name: '@date-fns/tz', message: 'Only src/base/time touches the time-zone library.' }
/** A file has one setting of this rule, so each names all that concerns it. */
const noImports = (files, ...patterns) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { paths: [timeZones], patterns }] },
})

export default defineConfig(
  globalIgnores(['dist', 'shots', '.cache']),
  js.configs.recommended,
  ts.configs.recommendedTypeChecked,
  vue.configs['flat/recommended'],
  {
    plugins: { 'import-x': importX },
    languageOptions: {
      globals: { ...globals.browser },
      parserOptions: {
        parser: ts.parser,
        extraFileExtensions: ['.vue'],
        project: ['tsconfig.json', 'tsconfig.node.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    settings: {
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
      'import-x/resolver-next': [createNodeResolver({ extensions: ['.ts', '.vue', '.js', '.json'] })],
    },
    rules: {
      'import-x/no-cycle': 'error',
      // The types know every name that ends in .vue.
      'import-x/no-unresolved': 'error',
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: [
            folder('base'),
            folder('data', 'base'),
            folder('kit', 'base', 'data'),
            ...features.map(feature => folder(feature, 'base', 'data', 'kit', ...features)),
            folder('shell', 'base', 'data', 'kit', ...features),
            { target: './src', from: ['./demo', './tests', './scripts'], message: 'The app stands alone.' },
            { target: './demo', from: './src', except: ['./base/records'], message: 'The demo shares only records.' },
          ],
        },
      ],
      '@typescript-eslint/no-import-type-side-effects': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Takes the types away from values that a generic call infers from.
      '@typescript-eslint/no-unnecessary-type-assertion': 'off',
      // Some of our components have one word for a name (toast, sidebar).
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Every text that a person reads passes through the translator.
      'vue/no-bare-strings-in-template': [
        'error',
        { allowlist: ['auralo', '·', '–', '/', ',', '.', ':', '(', ')', '°'] },
      ],
    },
  },
  { files: ['**/*.js', '**/*.mjs', '**/*.vue'], extends: [ts.configs.disableTypeChecked] },
  { files: ['**/*.js', '**/*.mjs', 'demo/**', 'scripts/**', 'tests/**'], languageOptions: { globals: globals.node } },
  noImports(['src/**']),
  noImports(['src/**/*-store.ts'], {
    group: ['**/*-store'],
    message: 'No store imports a store: what spans several stands above them.',
  }),
  noImports(['src/shell/**'], {
    regex: `^(\\.\\./)+(${features.join('|')})/`,
    message: 'The shell opens features lazily.',
  }),
  { files: ['src/base/time/**'], rules: { 'no-restricted-imports': 'off' } },
  prettier,
)
