import {
  RejectType,
  UIRouter,
  pushStateLocationPlugin,
  servicesPlugin,
  type RawParams,
  type Rejection,
  type StateDeclaration,
  type StateRule,
  type Transition,
} from '@uirouter/core'
import { shallowReactive } from 'vue'
import type { AppLink } from '../../base/app-links'
import { emit } from '../../base/events'
import { dataWhenAvailable } from '../../base/promises'
import { DEFAULT_ROUTE, type GoOptions, type ScreenName } from '../../base/screens'
import { t } from '../../base/translator'
import { parseKeyValue } from '../../base/utils/string-utils'
import { useCurrentFeatures } from '../../data/features/current-features-store'
import { useSearch } from '../../data/search/search-store'
import { showErrorToast } from '../../kit/toasts/error-toast'
import { goBack } from './back-navigation'
import { addLeaveGuard, installGuards, isAllowed } from './guards'
import { hashAddressPlugin } from './hash-address'
import { createSlots, type Slots } from './slots'
import { flagsOf, isBuilt, states, type Screens, type StateData } from './states'

interface CurrentScreen {
  name: ScreenName | ''
  params: Readonly<Record<string, unknown>>
  data: StateData
  slots: Slots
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
  screens?: Screens
}

/** From the outermost screen to the one itself; the router's own root is none of ours. */
const pathTo = (transition: Transition) => transition.$to().path.filter(state => state.name)

/** Stands between the table of screens and the frame: which address shows what. */
export function createRouter({ isMobileApp, pageMissing, screens = states }: RouterOptions) {
  const uiRouter = new UIRouter()
  const { stateService, transitionService, urlService, globals } = uiRouter
  uiRouter.plugin(servicesPlugin)
  // The phone's page is a file, whose own address must stay.
  uiRouter.plugin(isMobileApp ? hashAddressPlugin : pushStateLocationPlugin)
  urlService.config.strictMode(false)
  urlService.deferIntercept()
  stateService.defaultErrorHandler((rejection: Rejection) => {
    // A refused or overtaken change of screen is no error.
    if (rejection.type === RejectType.ERROR) console.error(rejection.detail)
  })

  const names = (Object.keys(screens) as ScreenName[]).filter(name => isMobileApp || screens[name].onlyOn !== 'phone')
  const built = (name: ScreenName | 'search') => (name === 'search' || names.includes(name)) && isBuilt(name, screens)
  for (const name of names) {
    const { url, parent, abstract, params, redirectTo } = screens[name]
    const leadsOn = names.some(other => other.startsWith(`${name}.`) && built(other))
    if (!built(name) && !leadsOn && !abstract) continue
    uiRouter.stateRegistry.register({
      name,
      ...(url === undefined ? {} : { url }),
      ...(parent ? { parent } : {}),
      ...(params ? { params: params as NonNullable<StateDeclaration['params']> } : {}),
      ...(redirectTo && built(name) ? { redirectTo } : {}),
      // Where a page is missing, the address serves only the screens below.
      abstract: !built(name),
    })
  }
  installGuards(uiRouter, screens)

  // A page is there before its screen is entered; one that cannot be loaded leaves its place empty.
  const { load, resolve, fill } = createSlots(screens)
  // Whoever else hears of the start, as the loading bar does, hears of it before the code has come.
  transitionService.onStart({}, transition => prepare(transition), { priority: -1 })

  async function prepare(transition: Transition) {
    const loading = load(pathTo(transition)).catch(pageMissing)
    try {
      await Promise.all([loading, resolve(transition)])
    } catch {
      if (!transition.isActive()) return false
      showErrorToast()
      return current.name.startsWith('app.')
        ? false
        : stateService.target(DEFAULT_ROUTE.name, {}, { location: 'replace', inherit: false })
    }
  }

  const current: CurrentScreen = shallowReactive({ name: '', params: {}, data: {}, slots: {} })
  transitionService.onSuccess({}, transition => {
    const path = pathTo(transition)
    const params = transition.params()
    useSearch().replaceParams(params)
    Object.assign(current, {
      name: transition.to().name as ScreenName,
      params,
      data: Object.assign({}, ...path.map(state => flagsOf(screens[state.name as ScreenName]))) as StateData,
      slots: fill(path, transition),
    } satisfies CurrentScreen)
  })

  /** Tells whether the app got there. */
  const go = (screen: ScreenName, params: RawParams = {}, options: GoOptions = {}): Promise<boolean> =>
    stateService.go(screen, params, options).then(
      () => true,
      () => false,
    )

  /** The screen of an address; none for one that cannot be read. */
  function match({ path, query, hash }: AppLink) {
    // The router decodes once more.
    const encode = (value: unknown) => (typeof value === 'string' ? encodeURIComponent(value) : value)
    const search = Object.fromEntries(Object.entries(parseKeyValue(query)).map(([key, value]) => [key, encode(value)]))
    try {
      return urlService.match({ path, search, hash }) as unknown as { rule: StateRule; match: RawParams } | null
    } catch {
      return null
    }
  }

  return {
    current,
    isBuilt: built,
    /** There is a page, and it is for this user in their present place. No tab, link or button leads elsewhere. */
    isOpen: (screen: ScreenName) => built(screen) && isAllowed(screens[screen]),
    /** The screen on the way to which the app is, if any. */
    get destination() {
      const { transition } = globals
      return transition ? { name: transition.to().name as ScreenName, params: transition.params() } : undefined
    },
    /** The current screen is this one or lies below it. */
    includes: (screen: ScreenName) => current.name === screen || current.name.startsWith(`${screen}.`),
    /** In the user's language; for links too, so that they say what the page says. */
    titleOf: (screen: ScreenName) => t(screens[screen].title ?? screens[screen].label ?? ''),
    href: (screen: ScreenName, params: RawParams = {}, { inherit = true }: GoOptions = {}) =>
      stateService.href(screen, params, { inherit }) ?? undefined,
    go,
    goBack: () => goBack({ go }),
    /** Pass the result to `onScopeDispose`. A change of search parameters does not count as leaving. */
    guardLeave: (mayLeave: () => boolean) => addLeaveGuard(uiRouter, mayLeave),
    /** Follows a link from outside the page. Tells whether it led to a screen. */
    async open({ path, query, hash }: AppLink, options: GoOptions = {}): Promise<boolean> {
      if (query.includes('utm_')) emit('tracker.saveCampaignParams', { params: parseKeyValue(query), force: true })
      const found = match({ path, query, hash })
      if (found?.rule.type !== 'STATE') return false
      return go(found.rule.state.name as ScreenName, found.match, options)
    },
    onStart: (started: (transition: Transition) => void) => transitionService.onStart({}, started),
    onEnter: (entered: (screen: ScreenName) => void) =>
      transitionService.onSuccess({}, transition => entered(transition.to().name as ScreenName)),
    /** Hears of every screen that a way back leads to. */
    onLeave: (left: (screen: ScreenName, params: RawParams) => void) =>
      transitionService.onSuccess({}, transition => {
        const { name } = transition.from()
        if (name && transition.options().location !== 'replace') left(name as ScreenName, transition.params('from'))
      }),
    /** Begins to follow the address, once: which screens there are depends on the user's features. */
    async listenWhenReady() {
      await dataWhenAvailable(() => useCurrentFeatures().known)()
      urlService.listen()
      try {
        urlService.sync()
      } catch {
        // Half an escape, as in "term=100%", makes an address that nobody can read.
        void go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, DEFAULT_ROUTE.options)
      }
    },
  }
}
