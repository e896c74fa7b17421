/** Caches the last result and recomputes only when an argument changes (compared by identity). */
export function memoizeLast<Args extends readonly unknown[], Result>(compute: (...args: Args) => Result) {
  let last: { args: Args; result: Result } | undefined
  return (...args: Args): Result => {
    if (!last || args.some((arg, i) => arg !== last!.args[i])) last = { args, result: compute(...args) }
    return last.result
  }
}

/** Caches one result per object, for as long as that object is alive. */
export function memoizeByObject<T extends object, View>(describe: (record: T) => View) {
  const views = new WeakMap<T, View>()
  return (record: T): View => {
    const view = views.get(record) ?? describe(record)
    views.set(record, view)
    return view
  }
}
