import { emit } from './events'

export type Properties = Record<string, unknown>

declare module './events' {
  interface Events {
    'tracker.trackEvent': { eventName: string; properties?: Properties }
    /** The address held campaign parameters that a redirect is about to drop. */
    'tracker.saveCampaignParams': Record<string, string>
    /** The user is leaving: what follows belongs to somebody else. */
    'tracker.reset': undefined
  }
}

export function trackEvent(eventName: string, properties?: Properties) {
  emit('tracker.trackEvent', properties ? { eventName, properties } : { eventName })
}
