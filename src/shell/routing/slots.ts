import type { RawParams, StateObject } from '@uirouter/core'
import { markRaw, type Component } from 'vue'
import type { ScreenName } from '../../base/screens'
import type { Screens, Slot, View } from './states'

/** What stands in a place of the frame; it is built anew when the key changes. */
interface Filling {
  component: Component
  props: Record<string, unknown>
  key: string
}
export type Slots = Partial<Record<Slot, Filling>>

/** The code of the screens, loaded when it is first needed, and what of it fills the frame. */
export function createSlots(screens: Screens) {
  const components = new Map<View, Component>()
  const viewsOf = (state: StateObject) =>
    Object.entries(screens[state.name as ScreenName].views ?? {}) as [Slot, View][]

  /** A screen stands on all those above it. */
  async function load(path: StateObject[]) {
    const missing = path.flatMap(viewsOf).filter(([, view]) => !components.has(view))
    await Promise.all(missing.map(async ([, view]) => components.set(view, markRaw((await view()).default))))
  }

  function fill(path: StateObject[], params: RawParams): Slots {
    const filled = path.flatMap(state => {
      // Another search, for example, is no other page.
      const steady = state.parameters().filter(param => !param.dynamic)
      const key = [state.name, ...steady.map(param => String(params[param.id]))].join(' ')
      return viewsOf(state).flatMap(([slot, view]) => {
        const component = components.get(view)
        return component ? [[slot, { component, key, props: declaredOnly(component, params) }]] : []
      })
    })
    return Object.fromEntries(filled) as Slots
  }

  return { load, fill }
}

/** A page gets the parameters that it declares as props, and no others as attributes. */
function declaredOnly(component: Component, params: RawParams) {
  const declared = Object.keys((component as { props?: object }).props ?? {})
  return Object.fromEntries(declared.filter(name => name in params).map(name => [name, params[name]]))
}
