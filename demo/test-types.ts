import { readdirSync } from 'node:fs'
import { basename, join } from 'node:path'
import ts from 'typescript'

const records = join(import.meta.dirname, '../src/base/records')
const file = join(records, 'replies.ts')
const imports = readdirSync(records).map(name => `import type * as ${basename(name, '.ts')} from './${name}'`)

export interface Reply {
  /** Says which one it is. */
  name: string
  /** As written in TypeScript: `comfort.StatusReply` is declared in `src/base/records/comfort.ts`. */
  type: string
  /** As it came. */
  json: string
}

/** Of long lists, the first stand for all: they would keep the compiler busy for seconds. */
const shorten = (json: string) =>
  JSON.stringify(JSON.parse(json), (_, value: unknown) => (Array.isArray(value) ? value.slice(0, 20) : value))

/** Where replies differ from their declared types. The compiler compares them, so no second set of rules is needed. */
export function faultsIn(replies: readonly Reply[]): string[] {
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
