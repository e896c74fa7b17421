import { emit } from './events'

export type Properties = Record<string, unknown>

declare module './events' {
  interface Events {
    'tracker.trackEvent': { eventName: string; properties?: Properties }
    /** Sets properties that are sent with every later event. */
    'tracker.updateSuperProperties': Properties
    /** Updates the user's profile. A property without a value is removed. */
    'tracker.updateUserProperties': Properties
    /** Saves campaign parameters found in a URL. With `force` they are saved even after startup. */
    'tracker.saveCampaignParams': { params: Record<string, unknown>; force?: boolean }
    /** The user is signing out, so later events must not be attributed to them. */
    'tracker.reset': undefined
  }
}

export function trackEvent(eventName: string, properties?: Properties) {
  emit('tracker.trackEvent', properties ? { eventName, properties } : { eventName })
}
