import { readdirSync } from 'node:fs'
import { basename, join } from 'node:path'
import ts from 'typescript'

const records = join(import.meta.dirname, '../src/base/records')
const file = join(records, 'replies.ts')
const imports = readdirSync(records).map(name => `import type * as ${basename(name, '.ts')} from './${name}'`)

export interface Reply {
  /** Identifies the response in error messages. */
  name: string
  /** A TypeScript type expression. `comfort.StatusReply` refers to `src/base/records/comfort.ts`. */
  type: string
  /** The raw response body. */
  json: string
}

/** Truncates arrays to 20 items, because type-checking long arrays takes seconds. */
const shorten = (json: string) =>
  JSON.stringify(JSON.parse(json), (_, value: unknown) => (Array.isArray(value) ? value.slice(0, 20) : value))

/**
 * Checks responses against their declared types and returns the errors. It uses the TypeScript compiler, so that no
 * separate schemas are needed.
 */
export function findTypeErrors(replies: readonly Reply[]): string[] {
  const lines = [...imports, ...replies.map(({ type, json }) => `void (${shorten(json)} satisfies ${type})`)]
  const options: ts.CompilerOptions = {
    strict: true,
    noEmit: true,
    allowImportingTsExtensions: true,
    lib: ['lib.es5.d.ts'],
    types: [],
    module: ts.ModuleKind.ESNext,
    moduleResolution: ts.ModuleResolutionKind.Bundler,
  }
  const host = ts.createCompilerHost(options)
  const program = ts.createProgram([file], options, {
    ...host,
    getSourceFile: (name, target) =>
      name === file ? ts.createSourceFile(name, lines.join('\n'), target) : host.getSourceFile(name, target),
  })
  return ts.getPreEmitDiagnostics(program).map(({ file, start = 0, messageText }) => {
    const line = file?.getLineAndCharacterOfPosition(start).line ?? 0
    return `${replies[line - imports.length]?.name}: ${ts.flattenDiagnosticMessageText(messageText, ' ')}`
  })
}
