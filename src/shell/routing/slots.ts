import type { RawParams, StateObject, Transition } from '@uirouter/core'
import { markRaw, type Component } from 'vue'
import { repeatIfCutOff } from '../../base/page-leave'
import type { ScreenName } from '../../base/screens'
import type { Screens, Slot, View } from './states'

/** The content of one slot of the app frame. The component is remounted when the key changes. */
interface SlotContent {
  component: Component
  props: Record<string, unknown>
  key: string
}
export type Slots = Partial<Record<Slot, SlotContent>>

/** Lazily loads the screens' components and assigns them to the slots of the app frame. */
export function createSlots(screens: Screens) {
  const components = new Map<View, Component>()
  const viewsOf = (state: StateObject) =>
    Object.entries(screens[state.name as ScreenName].views ?? {}) as [Slot, View][]

  /** Loads the components of a screen and of all its ancestors. */
  async function load(path: StateObject[]) {
    const missing = path.flatMap(viewsOf).filter(([, view]) => !components.has(view))
    await Promise.all(
      missing.map(async ([, view]) => components.set(view, markRaw((await repeatIfCutOff(view)).default))),
    )
  }

  /** The props that each screen's resolve returned, and how often each screen was reloaded. */
  const resolved = new Map<StateObject, Record<string, unknown>>()
  const reloads = new Map<StateObject, number>()
  const pending = new WeakMap<Transition, [StateObject, Record<string, unknown>][]>()

  /** Runs the resolves of the screens that the transition enters. They take effect only if it succeeds. */
  async function resolve(transition: Transition) {
    const entered = transition.treeChanges().entering.map(({ state }) => state)
    const results = entered.map(async state => {
      const props = await screens[state.name as ScreenName]?.resolve?.(transition.params())
      return [state, props ?? {}] as [StateObject, Record<string, unknown>]
    })
    pending.set(transition, await Promise.all(results))
  }

  function fill(path: StateObject[], transition: Transition): Slots {
    const params = transition.params()
    for (const [state, props] of pending.get(transition) ?? []) resolved.set(state, props)
    if (transition.options().reload) reloads.set(transition.$to(), (reloads.get(transition.$to()) ?? 0) + 1)
    const values = Object.assign({}, params, ...path.map(state => resolved.get(state))) as RawParams
    const filled = path.flatMap(state => {
      // Dynamic parameters, such as the search term, do not rebuild the page.
      const staticParams = state.parameters().filter(param => !param.dynamic)
      const key = [state.name, reloads.get(state), ...staticParams.map(param => String(params[param.id]))].join(' ')
      return viewsOf(state).flatMap(([slot, view]) => {
        const component = components.get(view)
        return component ? [[slot, { component, key, props: declaredOnly(component, values) }]] : []
      })
    })
    return Object.fromEntries(filled) as Slots
  }

  return { load, resolve, fill }
}

/** Picks the parameters that the component declares as props; others would end up as HTML attributes. */
function declaredOnly(component: Component, params: RawParams) {
  const declared = Object.keys((component as { props?: object }).props ?? {})
  return Object.fromEntries(declared.filter(name => name in params).map(name => [name, params[name]]))
}
