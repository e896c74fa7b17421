import { shallowReactive } from 'vue'

/** Who holds which part of the page still; a part moves again when its last reason is gone. */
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

  /** The part has left the page, and every reason with it. */
  forget: (name: string) => frozenScrollFreezers.delete(name),
}
