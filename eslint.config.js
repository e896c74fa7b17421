import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import globals from 'globals'
import ts from 'typescript-eslint'

const features = ['comfort', 'map', 'search', 'booking', 'home', 'workdotcom']
const src = rooms => rooms.map(room => `./src/${room}`)
/** A room may import itself and the rooms below it. */
const room = (target, ...below) => ({
  target: src([target]),
  from: './src',
  except: [...new Set([target, ...below])].map(name => `./${name}`),
  message: 'A room knows only the rooms below it: base, data, kit, features, shell, startup.',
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
      'import-x/no-restricted-paths': [
        'error',
        {
          zones: [
            room('base'),
            room('data', 'base'),
            room('kit', 'base', 'data'),
            ...features.map(feature => room(feature, 'base', 'data', 'kit', ...features)),
            room('shell', 'base', 'data', 'kit', ...features),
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
  {
    files: ['src/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [{ name: '@date-fns/tz', message: 'Only src/base/time touches the time-zone library.' }],
        },
      ],
    },
  },
  { files: ['src/base/time/**'], rules: { 'no-restricted-imports': 'off' } },
  {
    files: ['src/**/*-store.ts'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          paths: [{ name: '@date-fns/tz', message: 'Only src/base/time touches the time-zone library.' }],
          patterns: [
            { group: ['**/*-store'], message: 'No store imports a store: what spans several stands above them.' },
          ],
        },
      ],
    },
  },
  {
    files: ['src/shell/**'],
    rules: {
      'no-restricted-imports': [
        'error',
        {
          patterns: [{ regex: `^(\\.\\./)+(${features.join('|')})/`, message: 'The shell opens features lazily.' }],
        },
      ],
    },
  },
  prettier,
)
