/** Works a result out anew only when one of the arguments is another than last time. */
export function remember<Args extends readonly unknown[], Result>(work: (...args: Args) => Result) {
  let last: { args: Args; result: Result } | undefined
  return (...args: Args): Result => {
    if (!last || args.some((arg, i) => arg !== last!.args[i])) last = { args, result: work(...args) }
    return last.result
  }
}

/** Gives every record its one view, which lasts as long as the record. */
export function rememberEach<T extends object, View>(describe: (record: T) => View) {
  const views = new WeakMap<T, View>()
  return (record: T): View => {
    const view = views.get(record) ?? describe(record)
    views.set(record, view)
    return view
  }
}
