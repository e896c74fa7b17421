import { computed, shallowReactive } from 'vue'
import { emit } from '../../base/events'
import { priorities, type ModalName } from './priorities'
import { scrollFreezer } from './scroll-freezer'

declare module '../../base/events' {
  interface Events {
    [opened: `${string}.opened`]: undefined
    [closed: `${string}.closed`]: undefined
    /** Toasts are paused until every caller has resumed them. The payload identifies the caller. */
    'toast-service.pause': string
    'toast-service.resume': string
  }
}

type Callback = () => void

/** Open modals and those that still wait for their component. */
const openedInstances = shallowReactive(new Set<ModalName>())
/** Open modals whose component is mounted. One that is still loading must not freeze the page or hide the others. */
const openedModalizers = shallowReactive(new Set<ModalName>())
const scrollFreezerAssociations = shallowReactive(new Map<ModalName, string>())
const instances = new Map<ModalName, ModalizerInstance>()

const topPriority = computed(() => Math.min(...[...openedModalizers].map(name => priorities[name])))

/**
 * Controls one named modal. Several may be open at a time; the one with the lowest priority number is displayed.
 * `open()` and `close()` take effect in a microtask, in call order.
 */
class ModalizerInstance {
  readonly #openCallbacks = new Set<Callback>()
  readonly #closeCallbacks = new Set<Callback>()

  constructor(readonly modalizerName: ModalName) {}

  /** Whether the modal has been opened, even if its component is not mounted yet. */
  get isWanted() {
    return openedInstances.has(this.modalizerName)
  }

  /** Called by the modal's component on setup, with the name of the page region that the modal freezes. */
  registerScrollFreezerAssociation(scrollFreezerName: string) {
    scrollFreezerAssociations.set(this.modalizerName, scrollFreezerName)
    if (this.isWanted && !openedModalizers.has(this.modalizerName)) this.open()
  }

  /** Called by the modal's component on unmount. Closes the modal if it is open. */
  leave() {
    if (this.isWanted) this.close()
    queueMicrotask(() => scrollFreezerAssociations.delete(this.modalizerName))
  }

  open() {
    queueMicrotask(() => {
      const name = this.modalizerName
      openedInstances.add(name)
      const freezer = scrollFreezerAssociations.get(name)
      if (freezer === undefined) return
      openedModalizers.add(name)
      scrollFreezer.freeze(freezer, name)
      for (const callback of [...this.#openCallbacks]) callback()
      emit(`${name}.opened`)
    })
  }

  close() {
    queueMicrotask(() => {
      const name = this.modalizerName
      const freezer = scrollFreezerAssociations.get(name)
      openedInstances.delete(name)
      openedModalizers.delete(name)
      if (freezer !== undefined) scrollFreezer.unfreeze(freezer, name)
      for (const callback of [...this.#closeCallbacks]) callback()
      emit(`${name}.closed`)
    })
  }

  /** Adds a listener. Returns an unsubscribe function. */
  onOpen(callback: Callback): Callback {
    this.#openCallbacks.add(callback)
    return () => this.#openCallbacks.delete(callback)
  }

  onClose(callback: Callback): Callback {
    this.#closeCallbacks.add(callback)
    return () => this.#closeCallbacks.delete(callback)
  }

  /** The modal is open and none with a lower number covers it. */
  checkIfOpen = () => priorities[this.modalizerName] === topPriority.value
}

export function modalizer(name: ModalName): ModalizerInstance {
  const instance = instances.get(name) ?? new ModalizerInstance(name)
  instances.set(name, instance)
  return instance
}
