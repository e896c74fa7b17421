/** Works a result out anew only when one of the arguments is another than last time. */
export function memoizeLast<Args extends readonly unknown[], Result>(compute: (...args: Args) => Result) {
  let last: { args: Args; result: Result } | undefined
  return (...args: Args): Result => {
    if (!last || args.some((arg, i) => arg !== last!.args[i])) last = { args, result: compute(...args) }
    return last.result
  }
}

/** Gives every record its one view, which lasts as long as the record. */
export function memoizeByObject<T extends object, View>(describe: (record: T) => View) {
  const views = new WeakMap<T, View>()
  return (record: T): View => {
    const view = views.get(record) ?? describe(record)
    views.set(record, view)
    return view
  }
}
