import mixpanel from 'mixpanel-browser/src/loaders/loader-module-core'
import type { Properties } from '../../base/analytics'

/** The part of the analytics SDK that the app uses. */
export interface AnalyticsClient {
  /** Set `isLeaving` if the page may unload before the request completes. */
  track(eventName: string, properties: Properties, isLeaving?: boolean): void
  /** Sets super properties, which are sent with every later event. */
  register(properties: Properties): void
  /** Like `register`, but does not overwrite existing values. */
  registerOnce(properties: Properties): void
  unregister(name: string): void
  /** Returns all super properties, including those persisted by earlier sessions. */
  registered(): Properties
  identify(userId: string): void
  setUser(properties: Properties): void
  unsetUser(names: string[]): void
  reset(): void
}

/** This module is a separate chunk, loaded after the first screen and only if tracking is enabled for the user. */
export function startAnalytics(token: string, server: string): AnalyticsClient {
  mixpanel.init(token, {
    api_host: server,
    persistence: 'localStorage',
    autocapture: false,
    track_pageview: false,
    save_referrer: false,
    // By default the SDK sends full URLs, whose query strings may hold secrets.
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
