/*
 * Configures ESLint for the app, its demo, scripts and tests, and turns the folder structure of
 * src into import rules. The tiers and layers listed at the top become zones for
 * no-restricted-paths, which check where a file may import from. A local rule adds what zones
 * cannot express: features load each other lazily. The config at the end applies these parts to
 * groups of files, and there the order of the entries decides which setting of a rule wins.
 */
import js from '@eslint/js'
import vitest from '@vitest/eslint-plugin'
import prettier from 'eslint-config-prettier'
import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import accessibility from 'eslint-plugin-vuejs-accessibility'
import { defineConfig, globalIgnores } from 'eslint/config'
import globals from 'globals'
import { readdirSync } from 'node:fs'
import { join, relative, sep } from 'node:path'
import ts from 'typescript-eslint'

/**
 * The folders of src/data, lowest tier first. A folder imports only from earlier lines, not from its own line.
 * Add a new folder to a line after everything that it imports, or give it a line of its own.
 */
const dataTiers = [
  ['time-store.ts', 'app', 'features', 'stream', 'user'],
  ['place', 'reservations'],
  ['buildings', 'status'],
  ['location'],
  ['calendar-access', 'desks-and-rooms', 'device', 'favorites', 'neighborhoods', 'people', 'search', 'weather'],
  ['availability', 'map-requests'],
  ['current'],
  ['position'],
  ['cards', 'directions', 'work-request', 'workdotcom'],
]

/**
 * An absolute path, because lazyFeatures compares it with the absolute file names that ESLint
 * passes to a rule.
 */
const src = join(import.meta.dirname, 'src')
/**
 * A folder of src that is missing here counts as a feature: it gets a feature's import zone and
 * must be loaded with import() by the shell and other features. Add a new layer here and give it a
 * zone below.
 */
const layers = ['base', 'data', 'kit', 'shell', 'startup']
/** Every other folder of src is a feature. */
const features = readdirSync(src, { withFileTypes: true })
  .filter(entry => entry.isDirectory() && !layers.includes(entry.name))
  .map(entry => entry.name)

const testFiles = ['**/*.test.ts']
/**
 * Matches user-store.ts and user-stores.ts, but not user-store.test.ts, so tests of stores do not
 * fall under the rules for stores.
 */
const storeFiles = ['src/**/*-{store,stores}.ts']

/** Lets `target` import from itself and from the `allowed` folders only. */
const layerZone = (target, ...allowed) => ({
  target: `./src/${target}`,
  from: './src',
  except: [...new Set([target, ...allowed])].map(name => `./${name}`),
  message: 'A layer imports only from lower layers. Lowest first: base, data, kit, features, shell, startup.',
})
/**
 * Features may import from one another here, because a zone would also forbid import();
 * lazyFeatures then reports the static imports. startup has no zone of its own, as it is the
 * highest layer and may use all others. The paths in `except` are relative to `from`, so the demo
 * reaches ./src/base/records and nothing else in src.
 */
const layerZones = [
  layerZone('base'),
  layerZone('data', 'base'),
  layerZone('kit', 'base', 'data'),
  ...features.map(feature => layerZone(feature, 'base', 'data', 'kit', ...features)),
  layerZone('shell', 'base', 'data', 'kit', ...features),
  { target: './src', from: ['./demo', './tests', './scripts'], message: 'The app imports nothing outside src.' },
  { target: './demo', from: './src', except: ['./base/records'], message: 'The demo imports only src/base/records.' },
]
/**
 * Narrows the data layer's zone further. For 'place' on the second line, the exceptions are place
 * itself and the five names of the first line; 'reservations' shares its line and is therefore
 * forbidden. A name on the first line may import only from itself within src/data.
 */
const dataZones = dataTiers.flatMap((tier, index) =>
  tier.map(name => ({
    target: `./src/data/${name}`,
    from: './src/data',
    except: [name, ...dataTiers.slice(0, index).flat()].map(allowed => `./${allowed}`),
    message: `data/${name} imports only from lower tiers: see dataTiers in eslint.config.js.`,
  })),
)

/** Forbids static imports of another feature. `no-restricted-paths` cannot do this: it also reports `import()`. */
const lazyFeatures = {
  // Handles imports and re-exports that name a source. A type import is an ImportDeclaration too
  // and is reported as well, while import() is a different kind of node and passes.
  create(context) {
    // Gives the first folder below src, such as 'kit' for src/kit/icons/a.ts. A path outside src
    // gives '..', which is no feature.
    const topFolder = path => relative(src, path).split(sep)[0]
    return {
      'ImportDeclaration, ExportAllDeclaration, ExportNamedDeclaration[source]'({ source }) {
        // Looks at relative paths only, so packages are skipped, and so would be a path alias.
        if (!source.value.startsWith('.')) return
        // The '..' removes the file name, leaving its folder: '../kit/a' in src/shell/b.ts becomes
        // src/kit/a.
        const folder = topFolder(join(context.filename, '..', source.value))
        // Layers are left to the zones, and a feature may import its own files statically.
        if (!features.includes(folder) || folder === topFolder(context.filename)) return
        const message = `Load the feature "${folder}" with import(), or move the shared code to data or kit.`
        context.report({ node: source, message })
      },
    }
  },
}

/**
 * Stands apart because two settings of no-restricted-imports use it: the one for src and the one
 * for stores.
 */
const timeZoneImport = { name: '@date-fns/tz', message: 'Only src/base/time imports the time zone library.' }
/**
 * Applies to src in general. The setting for store files leaves this entry out, which is what lets
 * them call defineStore.
 */
const defineStoreImport = {
  name: 'pinia',
  importNames: ['defineStore'],
  message: 'Define a store in a file named *-store.ts, where the rules for stores apply.',
}
/**
 * Matches the end of the import path, with or without .ts: './user-store' and
 * '../app/time-stores.ts' are caught, './store' is not, as the hyphen is required.
 */
const storeImport = {
  regex: '-stores?(\\.ts)?$',
  message: 'No store imports a store. Put code that needs several stores in a module above them.',
}

/**
 * Covers quoted strings and backtick strings, which are different nodes in the syntax tree.
 */
const literal = ':matches(Literal, TemplateLiteral)'
/**
 * The first selector catches t('Hello'), the second a text inside a choice, such as 'Guest' in
 * t(name || 'Guest'). A string in the condition, as in t(kind === 'a' ? x : y), is not reported,
 * because it is not a direct child of the choice. The selectors run on scripts and, through the
 * vue rule, on templates.
 */
const literalTexts = [
  `CallExpression[callee.name="t"] > ${literal}.arguments:first-child`,
  `CallExpression[callee.name="t"] > :matches(ConditionalExpression, LogicalExpression):first-child > ${literal}[value!=""]`,
].map(selector => ({ selector, message: "Add the text to the folder's texts.ts, so that it gets translated." }))

/**
 * Type-aware rules need a tsconfig: src uses tsconfig.json, other files tsconfig.node.json, and
 * plain JavaScript has those rules turned off. Keep general entries above special ones, since an
 * entry for src placed after the one for stores would bring back the ban on defineStore. For a
 * part of src/data without a tier, the 'Program' selector matches the whole file, so the missing
 * tier cannot go unnoticed. prettier comes last to switch off formatting rules that the presets
 * turn on.
 */
export default defineConfig(
  globalIgnores(['dist', 'shots', '.cache']),
  js.configs.recommended,
  ts.configs.recommendedTypeChecked,
  vue.configs['flat/recommended'],
  {
    plugins: { 'import-x': importX, local: { rules: { 'lazy-features': lazyFeatures } } },
    languageOptions: {
      globals: { ...globals.browser },
      parserOptions: {
        parser: ts.parser,
        extraFileExtensions: ['.vue'],
        project: ['tsconfig.node.json'],
        tsconfigRootDir: import.meta.dirname,
      },
    },
    settings: {
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { '@typescript-eslint/parser': ['.ts'], 'vue-eslint-parser': ['.vue'] },
      'import-x/resolver-next': [createNodeResolver({ extensions: ['.ts', '.vue', '.js', '.json'] })],
    },
    rules: {
      'import-x/no-cycle': ['error', { ignoreExternal: true }],
      // TypeScript accepts any path that ends in .vue, even if the file is missing.
      'import-x/no-unresolved': 'error',
      'import-x/no-restricted-paths': ['error', { zones: [...layerZones, ...dataZones] }],
      '@typescript-eslint/no-import-type-side-effects': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
      // Its fix removes assertions that generic calls infer their types from.
      '@typescript-eslint/no-unnecessary-type-assertion': 'off',
      '@typescript-eslint/switch-exhaustiveness-check': ['error', { considerDefaultExhaustiveForUnions: true }],
      // Some components have one-word names (toast, sidebar).
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      // Every visible text goes through the translator.
      'vue/no-bare-strings-in-template': [
        'error',
        { allowlist: ['auralo', '·', '–', '/', ',', '.', ':', '(', ')', '°'] },
      ],
    },
  },
  { files: ['**/*.js', '**/*.mjs'], extends: [ts.configs.disableTypeChecked] },
  { files: ['**/*.js', '**/*.mjs', 'demo/**', 'scripts/**', 'tests/**'], languageOptions: { globals: globals.node } },
  {
    files: ['src/**'],
    languageOptions: { parserOptions: { project: ['tsconfig.json'] } },
    rules: {
      'no-console': ['error', { allow: ['warn', 'error'] }],
      'no-restricted-imports': ['error', { paths: [timeZoneImport, defineStoreImport] }],
    },
  },
  {
    files: ['src/**'],
    ignores: testFiles,
    rules: {
      'no-restricted-syntax': ['error', ...literalTexts],
      'vue/no-restricted-syntax': ['error', ...literalTexts],
    },
  },
  {
    files: ['**/*.vue'],
    extends: [accessibility.configs['flat/recommended']],
    rules: {
      // Only vue-tsc can infer template refs and imported components; these rules would take them for `any`.
      '@typescript-eslint/no-unsafe-argument': 'off',
      '@typescript-eslint/no-unsafe-assignment': 'off',
      '@typescript-eslint/no-unsafe-call': 'off',
      '@typescript-eslint/no-unsafe-member-access': 'off',
      '@typescript-eslint/no-unsafe-return': 'off',
      'vuejs-accessibility/heading-has-content': ['error', { accessibleChildren: ['marked-text'] }],
      'vuejs-accessibility/label-has-for': ['error', { required: { some: ['nesting', 'id'] } }],
    },
  },
  // A later setting of a rule replaces the earlier one, so the time zone entry is repeated.
  {
    files: storeFiles,
    rules: { 'no-restricted-imports': ['error', { paths: [timeZoneImport], patterns: [storeImport] }] },
  },
  { files: ['src/base/time/**'], rules: { 'no-restricted-imports': 'off' } },
  { files: ['shell', ...features].map(name => `src/${name}/**`), rules: { 'local/lazy-features': 'error' } },
  {
    files: ['src/data/**/*.ts'],
    ignores: ['src/data/*.test.ts', ...dataTiers.flat().flatMap(name => [`src/data/${name}`, `src/data/${name}/**`])],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: 'Program',
          message:
            'This part of src/data has no tier. Add its name to dataTiers in eslint.config.js, after its imports.',
        },
      ],
    },
  },
  {
    files: testFiles,
    rules: {
      // A test may set up its data through a higher tier.
      'import-x/no-restricted-paths': ['error', { zones: layerZones }],
    },
  },
  {
    files: [...testFiles, 'tests/**'],
    plugins: { vitest },
    rules: { 'vitest/valid-expect': ['error', { maxArgs: 2 }], 'vitest/no-focused-tests': 'error' },
  },
  prettier,
)
