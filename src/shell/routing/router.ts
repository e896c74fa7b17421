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
import { createRequestGuard } from '../../base/request-guard'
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
import { flagsOf, states, type Screens, type StateData } from './states'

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
  /** Called when a page's chunk fails to load. */
  onPageLoadError: () => void
  screens?: Screens
}

/** The target screen and its ancestors, outermost first, without UI-Router's unnamed root state. */
const pathTo = (transition: Transition) => transition.$to().path.filter(state => state.name)

const isAutomatic = (transition: Transition) => (transition.options() as GoOptions).custom?.isAutomatic ?? false

/** Wraps UI-Router: registers the screens and exposes the current one, with its components, as reactive state. */
export function createRouter({ isMobileApp, onPageLoadError, screens = states }: RouterOptions) {
  const uiRouter = new UIRouter()
  const { stateRegistry, stateService, transitionService, urlService, globals } = uiRouter
  uiRouter.plugin(servicesPlugin)
  // The phone app is loaded from a file whose path must not change, so it uses hash URLs.
  uiRouter.plugin(isMobileApp ? hashAddressPlugin : pushStateLocationPlugin)
  urlService.config.strictMode(false)
  urlService.deferIntercept()
  stateService.defaultErrorHandler((rejection: Rejection) => {
    // Cancelled and superseded transitions are not errors.
    if (rejection.type === RejectType.ERROR) console.error(rejection.detail)
  })

  const names = (Object.keys(screens) as ScreenName[]).filter(name => isMobileApp || screens[name].onlyOn !== 'phone')
  for (const name of names) {
    const { url, parent, abstract, params, redirectTo } = screens[name]
    stateRegistry.register({
      name,
      ...(url === undefined ? {} : { url }),
      ...(parent ? { parent } : {}),
      ...(params ? { params: params as NonNullable<StateDeclaration['params']> } : {}),
      ...(redirectTo ? { redirectTo } : {}),
      ...(abstract ? { abstract } : {}),
    })
  }
  installGuards(uiRouter, screens)

  // A page's chunk loads before its screen is entered. If loading fails, the page's slot stays empty.
  const { load, resolve, fill } = createSlots(screens)
  // Low priority, so that other onStart listeners (the loader bar) run before the chunk has loaded.
  transitionService.onStart({}, transition => prepare(transition), { priority: -1 })

  async function prepare(transition: Transition) {
    const loading = load(pathTo(transition)).catch(onPageLoadError)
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

  const beginNavigation = createRequestGuard()
  transitionService.onStart({}, transition => {
    if (!isAutomatic(transition)) beginNavigation()
  })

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

  /** Whether the user is opening a screen other than the current one and `screen`. Its code may still be loading. */
  function isUserOpeningOther(screen: ScreenName) {
    const { transition } = globals
    return (
      transition && ![current.name, screen].includes(transition.to().name as ScreenName) && !isAutomatic(transition)
    )
  }

  /** Resolves to whether the navigation succeeded. Never rejects. */
  const go = (screen: ScreenName, params: RawParams = {}, options: GoOptions = {}): Promise<boolean> =>
    options.custom?.isAutomatic && isUserOpeningOther(screen)
      ? Promise.resolve(false)
      : stateService.go(screen, params, options).then(
          () => true,
          () => false,
        )

  /** The URL rule that matches a link, or null if the link is malformed. */
  function match({ path, query, hash }: AppLink) {
    // UI-Router decodes the values again, so they are re-encoded here.
    const encode = (value: unknown) => (typeof value === 'string' ? encodeURIComponent(value) : value)
    try {
      const search = Object.fromEntries(
        Object.entries(parseKeyValue(query)).map(([key, value]) => [key, encode(value)]),
      )
      return urlService.match({ path, search, hash }) as unknown as { rule: StateRule; match: RawParams } | null
    } catch {
      return null
    }
  }

  return {
    current,
    /** Whether the user may open the screen on this device at their location. Check before linking to it. */
    isOpen: (screen: ScreenName) => names.includes(screen) && isAllowed(screens[screen]),
    /** The target of the transition in progress, if any. */
    get destination() {
      const { transition } = globals
      return transition ? { name: transition.to().name as ScreenName, params: transition.params() } : undefined
    },
    /** Whether the current screen is `screen` or one of its descendants. */
    includes: (screen: ScreenName) => current.name === screen || current.name.startsWith(`${screen}.`),
    /** The screen's translated title. Links use it too, so that they match the page. */
    titleOf: (screen: ScreenName) => t(screens[screen].title ?? screens[screen].label ?? ''),
    href: (screen: ScreenName, params: RawParams = {}, { inherit = true }: GoOptions = {}) =>
      stateService.href(screen, params, { inherit }) ?? undefined,
    go,
    /** Loads a screen's code in advance. Never rejects: the transition to the screen reports a failure. */
    preload: (screen: ScreenName) =>
      load(stateRegistry.get(screen).$$state!().path.filter(({ name }) => name)).catch(() => {}),
    /**
     * Call this when the user chooses a page that opens only after a wait. Returns a check that stays true until they
     * navigate elsewhere or choose another page.
     */
    beginNavigation,
    goBack: () => goBack({ go }),
    /** Pass the result to `onScopeDispose`. A change of search parameters does not count as leaving. */
    guardLeave: (mayLeave: () => boolean) => addLeaveGuard(uiRouter, mayLeave),
    /** Opens a deep link. Resolves to whether it led to a screen. */
    async open({ path, query, hash }: AppLink, options: GoOptions = {}): Promise<boolean> {
      if (query.includes('utm_')) emit('tracker.saveCampaignParams', { params: parseKeyValue(query), force: true })
      const found = match({ path, query, hash })
      if (found?.rule.type !== 'STATE') return false
      return go(found.rule.state.name as ScreenName, found.match, options)
    },
    onStart: (listener: (transition: Transition) => void) => transitionService.onStart({}, listener),
    onEnter: (listener: (screen: ScreenName) => void) =>
      transitionService.onSuccess({}, transition => listener(transition.to().name as ScreenName)),
    /** Calls the listener with each screen that is left but stays in the history (not replaced). */
    onLeave: (listener: (screen: ScreenName, params: RawParams) => void) =>
      transitionService.onSuccess({}, transition => {
        const { name } = transition.from()
        if (name && transition.options().location !== 'replace') listener(name as ScreenName, transition.params('from'))
      }),
    /** Call once. Starts routing when the user's features are known, because they decide which screens are allowed. */
    async listenWhenReady() {
      await dataWhenAvailable(() => useCurrentFeatures().known)()
      urlService.listen()
      try {
        urlService.sync()
      } catch {
        // An incomplete percent escape, as in "term=100%", makes the URL impossible to decode.
        void go(DEFAULT_ROUTE.name, DEFAULT_ROUTE.params, DEFAULT_ROUTE.options)
      }
    },
  }
}
