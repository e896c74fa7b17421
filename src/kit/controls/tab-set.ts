import { inject, onBeforeUnmount, shallowReactive, type InjectionKey } from 'vue'

interface Tab {
  readonly id: string
  readonly title: string
}
interface TabSet {
  tabs: Tab[]
  isActive: (tab: Tab) => boolean
}

export const tabSetKey: InjectionKey<TabSet> = Symbol('tabs')
export const createTabs = () => shallowReactive<Tab[]>([])

/**
 * Registers the tab with the enclosing `Tabs` until the component unmounts. Returns a getter for whether it is active.
 */
export function joinTabs(tab: Tab) {
  const { tabs, isActive } = inject(tabSetKey)!
  tabs.push(tab)
  onBeforeUnmount(() => tabs.splice(tabs.indexOf(tab), 1))
  return () => isActive(tab)
}
