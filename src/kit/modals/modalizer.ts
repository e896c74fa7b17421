import { computed, shallowReactive } from 'vue'
import { emit } from '../../base/events'
import { priorities, type ModalName } from './priorities'
import { scrollFreezer } from './scroll-freezer'

declare module '../../base/events' {
  interface Events {
    [opened: `${string}.opened`]: undefined
    [closed: `${string}.closed`]: undefined
    /** Toasts wait until everything that paused them, named here, has closed. */
    'toast-service.pause': string
    'toast-service.resume': string
  }
}

type Callback = () => void

/** Open modals and those that still wait for their component. */
const openedInstances = shallowReactive(new Set<ModalName>())
/** Without those that wait: nobody must sit before a page that is held still and shows nothing. */
const openedModalizers = shallowReactive(new Set<ModalName>())
const scrollFreezerAssociations = shallowReactive(new Map<ModalName, string>())
const instances = new Map<ModalName, ModalizerInstance>()

const topPriority = computed(() => Math.min(...[...openedModalizers].map(name => priorities[name])))

/**
 * The one modal of a name. Several may be open at a time, and the one with the lowest number shows.
 * Opening and closing take effect after the running code, in the order in which they were asked for.
 */
class ModalizerInstance {
  readonly #openCallbacks = new Set<Callback>()
  readonly #closeCallbacks = new Set<Callback>()

  constructor(readonly modalizerName: ModalName) {}

  /** Somebody wants the modal, whether or not its component is there yet. */
  get isWanted() {
    return openedInstances.has(this.modalizerName)
  }

  /** Called by the modal's component when it comes: names the part of the page that the modal holds still. */
  registerScrollFreezerAssociation(scrollFreezerName: string) {
    scrollFreezerAssociations.set(this.modalizerName, scrollFreezerName)
    if (this.isWanted && !openedModalizers.has(this.modalizerName)) this.open()
  }

  /** Called by the component when it goes; an open modal closes first. */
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

  /** The result takes the callback back. */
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
