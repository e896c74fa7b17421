import { on } from '../../base/events'
import type { Properties } from '../../base/analytics'
import type { Phone } from '../../base/phone'
import type { WhoamiReply } from '../../base/records/session'
import { redactLink, redactMessage, redactUrl } from '../../base/redact-url'
import { settings } from '../../base/settings'
import type { LocationInfo } from '../../data/status/location-info'
import type { Router } from '../../shell/routing/router'
import type { AnalyticsClient } from './analytics-client'

/** Caps the queues: if the browser blocks the client, they would grow without limit on a kiosk. */
const MAX_QUEUE_LENGTH = 200

/** The properties that contain URLs, each with the function that redacts it. */
const REDACTORS: Record<string, (text: string) => string> = {
  'Error Message': redactMessage,
  'Request URL': redactUrl,
  'URL Attempted': redactUrl,
  referrer: redactUrl,
  'Referrer Link': redactLink,
  'Link Address': redactLink,
  'Card Link URL': redactLink,
}

const redact = (properties: Properties) =>
  Object.fromEntries(
    Object.entries(properties).map(([name, value]) => [
      name,
      typeof value === 'string' ? (REDACTORS[name]?.(value) ?? value) : value,
    ]),
  )

const isSet = (value: unknown) => value !== undefined && value !== null
const pick = (properties: Properties, keep: (name: string, value: unknown) => boolean) =>
  Object.fromEntries(Object.entries(properties).filter(([name, value]) => keep(name, value)))
const campaign = (properties: Properties) => pick(properties, name => name.startsWith('utm_'))

function enqueue<T>(queue: T[], next: T) {
  if (queue.length < MAX_QUEUE_LENGTH) queue.push(next)
}

/** Sends usage analytics if the user's company allows tracking. Events are queued until the client has loaded. */
export class Tracker {
  #client: AnalyticsClient | undefined
  #starting = false
  #user: WhoamiReply | undefined
  #place: LocationInfo | undefined
  #events: { eventName: string; properties: Properties; isLeaving: boolean }[] = []
  #superProperties: Properties[] = []
  #userProperties: Properties = {}
  /** The referrer and campaign are read now, since the router removes them from the URL before the client loads. */
  readonly #referrerLink = new URLSearchParams(location.search).get('ref') ?? ''
  #campaign = campaign(Object.fromEntries(new URLSearchParams(location.search)))

  constructor(
    private readonly phone: Phone,
    router: Router,
    /** Loads the analytics service's client. */
    private readonly load: (token: string) => Promise<AnalyticsClient>,
  ) {
    on('UserService.newUserInfoFromServer', user => this.#setUser(user))
    on('LocationInfo.updated', place => {
      this.#place = place
      void this.#start()
    })
    on('tracker.trackEvent', ({ eventName, properties = {} }) => this.trackEvent(eventName, properties))
    on('tracker.updateSuperProperties', properties => this.updateSuperProperties(properties))
    on('tracker.updateUserProperties', properties => this.updateUserProperties(properties))
    on('tracker.saveCampaignParams', ({ params, force }) => this.saveCampaignParams(params, force))
    on('tracker.reset', () => this.reset())
    router.onEnter(name => {
      this.updateSuperProperties({ 'Page Name': name })
      this.trackEvent('Page Transition', { 'Page Name': name })
    })
  }

  /** With `isLeaving` (the user is navigating away), the event is sent immediately. */
  trackEvent(eventName: string, properties: Properties = {}, isLeaving = false) {
    if (eventName.length < 2 || this.#isForbidden) return
    if (!this.#client) return enqueue(this.#events, { eventName, properties, isLeaving })
    this.#client.track(eventName, redact(properties), isLeaving)
    this.#client.setUser({ 'Last Activity': new Date().toISOString() })
  }

  /** A property that is null or undefined is unregistered. */
  updateSuperProperties(properties: Properties) {
    if (this.#isForbidden) return
    if (!this.#client) return enqueue(this.#superProperties, properties)
    for (const name of Object.keys(pick(properties, (_, value) => !isSet(value)))) this.#client.unregister(name)
    this.#client.register(pick(properties, (_, value) => isSet(value)))
  }

  updateUserProperties(properties: Properties) {
    if (this.#isForbidden) return
    if (!this.#client) return void Object.assign(this.#userProperties, properties)
    this.#client.setUser(pick(properties, (_, value) => isSet(value)))
    this.#client.unsetUser(Object.keys(pick(properties, (_, value) => !isSet(value))))
  }

  /** Stores UTM parameters. Once the client has loaded, further ones are ignored unless `force` is set. */
  saveCampaignParams(params: Properties, force = false) {
    if (this.#isForbidden) return
    if (!this.#client) this.#campaign = { ...campaign(params), ...this.#campaign }
    else if (force) this.#client.registerOnce(campaign(params))
  }

  reset({ keepUTM = false } = {}) {
    const utmProperties = keepUTM ? campaign(this.#client?.registered() ?? {}) : {}
    this.#client?.reset()
    if (Object.keys(utmProperties).length) this.updateSuperProperties(utmProperties)
  }

  get #isForbidden() {
    return this.#user !== undefined && !this.#user.enable_tracking
  }

  /** A getter, because `phone.device` is only filled in once the phone is ready. */
  get #platform() {
    return this.phone.isMobileApp ? this.phone.device.platform : 'web'
  }

  #setUser(user: WhoamiReply) {
    this.#user = user
    if (!user.enable_tracking) {
      this.#events = []
      this.#superProperties = []
      this.#userProperties = {}
      this.#campaign = {}
    } else if (this.#client) this.#identify(this.#client, user)
    else void this.#start()
  }

  async #start() {
    const user = this.#user
    if (this.#client || this.#starting || !user?.tracking_id || !this.#place || this.#isForbidden) return
    this.#starting = true
    try {
      const client = await this.load(user.tracking_id)
      if (!this.#isForbidden) this.#begin(client, user)
    } catch (error) {
      console.warn(error)
    } finally {
      this.#starting = false
    }
  }

  #begin(client: AnalyticsClient, user: WhoamiReply) {
    this.#client = client
    // Clears the previous user's data, except for the campaign properties.
    this.reset({ keepUTM: true })
    const { zoneIsValid, building, floorName, zoneName, zoneID } = this.#place ?? {}
    client.register({
      Hostname: location.hostname,
      'User Agent': navigator.userAgent,
      Client: this.phone.isMobileApp ? 'app' : 'web',
      'Page URL': '/',
      'API Version': settings.apiVersion,
      ...(zoneIsValid ? { Building: building?.shortname, Floor: floorName, Zone: zoneName, 'Zone UID': zoneID } : {}),
      Platform: this.#platform,
      ...(settings.appVersion ? { 'App Version': settings.appVersion, 'App Build': settings.appBuild } : {}),
    })
    this.#identify(client, user)
    const [page] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[]
    this.trackEvent('Page Hit', {
      'Document Loaded Time': page?.loadEventStart,
      'Document Ready Time': page?.domContentLoadedEventStart,
      'Referrer Link': this.#referrerLink,
    })
    for (const { eventName, properties, isLeaving } of this.#events.splice(0))
      this.trackEvent(eventName, properties, isLeaving)
    for (const properties of this.#superProperties.splice(0)) this.updateSuperProperties(properties)
    if (Object.keys(this.#userProperties).length) this.updateUserProperties(this.#userProperties)
    client.registerOnce(this.#campaign)
  }

  /** A user without an id stays anonymous, since a shared id would merge all such users into one. */
  #identify(client: AnalyticsClient, { encrypted_user_id, email_suffix: suffix }: Partial<WhoamiReply>) {
    const id = String(encrypted_user_id ?? '')
    if (id) client.identify(id)
    client.setUser({
      'User Email Suffix': suffix,
      // A pseudonymous address: unique per user, but not their real email.
      ...(id ? { $email: `${id.slice(0, 12)}@${suffix}`, 'User ID': id } : {}),
      [`Last Used ${this.#platform === 'web' ? 'Web' : this.#platform} App`]: new Date().toISOString(),
    })
  }
}
