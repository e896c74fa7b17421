import { shallowReactive } from 'vue'

/** Server data that a step needs. `load` does nothing while a request is in flight or after one has succeeded. */
export function useLookup<Data>(fetchData: () => Promise<Data>) {
  let isRequested = false
  const lookup = shallowReactive({ data: undefined as Data | undefined, hasFailed: false, load })

  async function load() {
    if (isRequested) return
    isRequested = true
    lookup.hasFailed = false
    try {
      lookup.data = await fetchData()
    } catch {
      isRequested = false
      lookup.hasFailed = true
    }
  }

  return lookup
}
