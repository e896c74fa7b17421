import mixpanel from 'mixpanel-browser/src/loaders/loader-module-core'
import type { Properties } from '../../base/analytics'

/** What the app needs of the analytics service. */
export interface AnalyticsClient {
  /** `isLeaving`: the page may be gone before an answer. */
  track(eventName: string, properties: Properties, isLeaving?: boolean): void
  /** Goes with every later event. */
  register(properties: Properties): void
  /** Keeps the values that are there. */
  registerOnce(properties: Properties): void
  unregister(name: string): void
  /** All that goes with every event, also from before this start. */
  registered(): Properties
  identify(userId: string): void
  setUser(properties: Properties): void
  unsetUser(names: string[]): void
  reset(): void
}

/** A chunk of its own: it comes after the first screen, and only where people may be followed. */
export function startAnalytics(token: string, server: string): AnalyticsClient {
  mixpanel.init(token, {
    api_host: server,
    persistence: 'localStorage',
    autocapture: false,
    track_pageview: false,
    save_referrer: false,
    // The client would add whole addresses by itself, with whatever stands in their queries.
    property_blacklist: ['$current_url', '$referrer', '$initial_referrer'],
  })
  return {
    track: (eventName, properties, isLeaving) =>
      void mixpanel.track(eventName, properties, isLeaving ? { transport: 'sendBeacon', send_immediately: true } : {}),
    register: properties => mixpanel.register(properties),
    registerOnce: properties => mixpanel.register_once(properties),
    unregister: name => mixpanel.unregister(name),
    registered: () => (mixpanel as unknown as { persistence: { props: Properties } }).persistence.props,
    identify: userId => void mixpanel.identify(userId),
    setUser: properties => mixpanel.people.set(properties),
    unsetUser: names => mixpanel.people.unset(names),
    reset: () => mixpanel.reset(),
  }
}
