import { shallowReactive } from 'vue'

/** The reasons for which each page region is frozen. A region unfreezes when its last reason is removed. */
const frozenScrollFreezers = shallowReactive(new Map<string, ReadonlySet<string>>())

export const scrollFreezer = {
  isFrozen: (name: string) => frozenScrollFreezers.has(name),

  freeze(name: string, reason: string) {
    frozenScrollFreezers.set(name, new Set([...(frozenScrollFreezers.get(name) ?? []), reason]))
  },

  unfreeze(name: string, reason: string) {
    const left = [...(frozenScrollFreezers.get(name) ?? [])].filter(each => each !== reason)
    if (left.length) frozenScrollFreezers.set(name, new Set(left))
    else frozenScrollFreezers.delete(name)
  },

  /** Drops all reasons for a region. Called when the region unmounts. */
  clear: (name: string) => frozenScrollFreezers.delete(name),
}
