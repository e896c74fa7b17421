import { emit } from './events'

export type Properties = Record<string, unknown>

declare module './events' {
  interface Events {
    'tracker.trackEvent': { eventName: string; properties?: Properties }
    /** Goes with every event from now on. */
    'tracker.updateSuperProperties': Properties
    /** What is known of the user from now on; a property without a value is taken back. */
    'tracker.updateUserProperties': Properties
    /** An address held campaign parameters; forced ones count although the app runs already. */
    'tracker.saveCampaignParams': { params: Record<string, unknown>; force?: boolean }
    /** The user is leaving: what follows belongs to somebody else. */
    'tracker.reset': undefined
  }
}

export function trackEvent(eventName: string, properties?: Properties) {
  emit('tracker.trackEvent', properties ? { eventName, properties } : { eventName })
}
