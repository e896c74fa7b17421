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

/** The tab stands among the others, in the order in which they came, for as long as its component lives. */
export function joinTabs(tab: Tab) {
  const { tabs, isActive } = inject(tabSetKey)!
  tabs.push(tab)
  onBeforeUnmount(() => tabs.splice(tabs.indexOf(tab), 1))
  return () => isActive(tab)
}
