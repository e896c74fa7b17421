import {
  UIRouter,
  hashLocationPlugin,
  pushStateLocationPlugin,
  servicesPlugin,
  type RawParams,
  type StateDeclaration,
  type StateObject,
  type Transition,
} from '@uirouter/core'
import { markRaw, shallowReactive, watch, type Component } from 'vue'
import { emit } from '../../base/events'
import { DEFAULT_ROUTE, type GoOptions, type ScreenName } from '../../base/screens'
import { t } from '../../base/translator'
import { CurrentFeature } from '../../data/features/current-feature'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { validateFilter } from '../../data/search/search-params'
import { useSearch } from '../../data/search/search-store'
import { isBuilt, states, type ScreenState, type Slot, type StateData } from './states'

/** What fills a place of the frame; it is built anew when the key changes. */
interface Filling {
  component: Component
  props: Record<string, unknown>
  key: string
}

interface CurrentScreen {
  name: ScreenName | ''
  params: Readonly<Record<string, unknown>>
  data: StateData
  slots: Partial<Record<Slot, Filling>>
}

declare module '../../base/services' {
  interface ServiceRegistry {
    router: Router
  }
}
export type Router = ReturnType<typeof createRouter>

interface RouterOptions {
  isMobileApp: boolean
  /** The code of a page could not be loaded. */
  pageMissing: () => void
  table?: Readonly<Record<ScreenName, ScreenState>>
}

/** Stands between the table of screens and the frame: addresses, guards, and what is where. */
export function createRouter({ isMobileApp, pageMissing, table = states }: RouterOptions) {
  const uiRouter = new UIRouter()
  const { stateRegistry, stateService, transitionService, urlService, globals } = uiRouter
  uiRouter.plugin(servicesPlugin)
  // The phone's page is a file, whose own address must stay.
  uiRouter.plugin(isMobileApp ? hashLocationPlugin : pushStateLocationPlugin)
  urlService.config.strictMode(false)
  urlService.deferIntercept()
  // A refused or overtaken change of screen is no error.
  stateService.defaultErrorHandler(() => {})

  const names = (Object.keys(table) as ScreenName[]).filter(name => isMobileApp || table[name].onlyOn !== 'phone')
  const built = (name: ScreenName | 'search') => isBuilt(name, table)
  for (const name of names) {
    const { url, parent, abstract, params, redirectTo } = table[name]
    const leadsOn = names.some(other => other.startsWith(`${name}.`) && built(other))
    if (!built(name) && !leadsOn && !abstract) continue
    stateRegistry.register({
      name,
      ...(url === undefined ? {} : { url }),
      ...(parent ? { parent } : {}),
      ...(params ? { params: params as NonNullable<StateDeclaration['params']> } : {}),
      ...(redirectTo && built(name) ? { redirectTo } : {}),
      // Has no page of its own yet, only ones below it.
      abstract: !built(name),
    })
  }

  const query = () => urlService.search() as Record<string, string>
  urlService.rules.when('/app/more', '/app/more/about')
  urlService.rules.otherwise(() => {
    emit('tracker.saveCampaignParams', query())
    return DEFAULT_ROUTE.path
  })

  for (const name of names) {
    const { needs } = table[name]
    if (!needs) continue
    transitionService.onBefore({ to: name }, () => {
      const feature = CurrentFeature.get(needs.feature)
      if (needs.anyOf.some(scope => feature.has(scope))) return
      emit('tracker.saveCampaignParams', query())
      // Not even an open search panel comes along.
      return stateService.target(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, { ...DEFAULT_ROUTE.options, inherit: false })
    })
  }
  transitionService.onBefore({ to: state => Boolean(state?.includes?.['app']) }, transition => {
    const params = transition.params()
    const filter = params['filter'] as string | undefined
    if (filter && !validateFilter(filter)) return stateService.target(transition.to().name!, { ...params, filter: '' })
  })

  const components = new Map<View, Component>()
  const viewsOf = (state: StateObject) => Object.entries(table[state.name as ScreenName]?.views ?? {}) as [Slot, View][]

  /** A page is there before its screen is entered; one that cannot be loaded leaves its place empty. */
  transitionService.onStart({}, async transition => {
    const missing = transition
      .$to()
      .path.flatMap(viewsOf)
      .filter(([, view]) => !components.has(view))
    try {
      await Promise.all(missing.map(async ([, view]) => components.set(view, markRaw((await view()).default))))
    } catch {
      pageMissing()
    }
  })

  const current: CurrentScreen = shallowReactive({ name: '', params: {}, data: {}, slots: {} })
  transitionService.onSuccess({}, transition => {
    const path = transition.$to().path
    const params = transition.params()
    useSearch().replaceParams(params)
    Object.assign(current, {
      name: transition.to().name as ScreenName,
      params,
      data: Object.assign({}, ...path.map(state => table[state.name as ScreenName] ?? {})) as StateData,
      slots: Object.assign({}, ...path.map(state => fill(state, params))) as CurrentScreen['slots'],
    })
  })

  function fill(state: StateObject, params: RawParams): CurrentScreen['slots'] {
    const steady = state.parameters().filter(param => !param.dynamic)
    const key = [state.name, ...steady.map(param => String(params[param.id]))].join(' ')
    const filled = viewsOf(state).flatMap(([slot, view]) => {
      const component = components.get(view)
      return component ? [[slot, { component, key, props: declaredOnly(component, params) }]] : []
    })
    return Object.fromEntries(filled) as CurrentScreen['slots']
  }

  return {
    current,
    isBuilt: built,
    /** The screen on the way to which the app is, if any. */
    get destination() {
      const { transition } = globals
      return transition ? { name: transition.to().name as ScreenName, params: transition.params() } : undefined
    },
    /** The current screen is this one or lies below it. */
    includes: (screen: ScreenName) => current.name === screen || current.name.startsWith(`${screen}.`),
    /** In the user's language; for links too, so that they say what the page says. */
    titleOf: (screen: ScreenName) => t(table[screen].title ?? table[screen].label ?? ''),
    href: (screen: ScreenName, params: RawParams = {}) => stateService.href(screen, params) ?? undefined,
    /** Tells whether the app got there. */
    go: (screen: ScreenName, params: RawParams = {}, options: GoOptions = {}): Promise<boolean> =>
      stateService.go(screen, params, options).then(
        () => true,
        () => false,
      ),
    onStart: (started: (transition: Transition) => void) => transitionService.onStart({}, started),
    /** Hears of every screen that a way back leads to. */
    onLeave: (left: (screen: ScreenName, params: RawParams) => void) =>
      transitionService.onSuccess({}, transition => {
        const { name } = transition.from()
        if (name && transition.options().location !== 'replace') left(name as ScreenName, transition.params('from'))
      }),
    /** Begins to follow the address, once: which screens there are depends on the user's features. */
    listenWhenReady: () =>
      watch(
        () => useCurrentFeatures().known,
        known => {
          if (!known) return
          urlService.listen()
          urlService.sync()
        },
        { immediate: true },
      ),
  }
}

type View = NonNullable<NonNullable<ScreenState['views']>[Slot]>

/** A page gets the parameters that it declares as props, and no others as attributes. */
function declaredOnly(component: Component, params: RawParams) {
  const declared = Object.keys((component as { props?: object }).props ?? {})
  return Object.fromEntries(declared.filter(name => name in params).map(name => [name, params[name]]))
}
