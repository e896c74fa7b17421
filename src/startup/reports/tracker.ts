import { on } from '../../base/events'
import type { Properties } from '../../base/analytics'
import type { Phone } from '../../base/phone'
import type { WhoamiReply } from '../../base/records/session'
import { redactLink, redactUrl } from '../../base/redact-url'
import { settings } from '../../base/settings'
import type { LocationInfo } from '../../data/status/location-info'
import type { Router } from '../../shell/routing/router'
import type { AnalyticsClient } from './analytics-client'

/** Addresses among the properties, and how much of them may leave the app. */
const ADDRESSES: Record<string, (address: string) => string> = {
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
      typeof value === 'string' ? (ADDRESSES[name]?.(value) ?? value) : value,
    ]),
  )

const isSet = (value: unknown) => value !== undefined && value !== null
const pick = (properties: Properties, keep: (name: string, value: unknown) => boolean) =>
  Object.fromEntries(Object.entries(properties).filter(([name, value]) => keep(name, value)))
const campaign = (properties: Properties) => pick(properties, name => name.startsWith('utm_'))

/**
 * Tells the maker how the app is used, where the user's company allows it. What happens before that is known waits.
 */
export class Tracker {
  #client: AnalyticsClient | undefined
  #starting = false
  #user: WhoamiReply | undefined
  #place: LocationInfo | undefined
  #events: { eventName: string; properties: Properties; isLeaving: boolean }[] = []
  #superProperties: Properties[] = []
  #campaign: Properties = {}
  readonly #platform: string
  /** The router drops it from the address later. */
  readonly #referrerLink = new URLSearchParams(location.search).get('ref') ?? ''

  constructor(
    private readonly phone: Phone,
    router: Router,
    /** Loads the analytics service's client. */
    private readonly load: (token: string) => Promise<AnalyticsClient>,
  ) {
    this.#platform = phone.isMobileApp ? phone.device.platform : 'web'
    on('UserService.newUserInfoFromServer', user => this.#know(user))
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

  /** One that leads out of the page is sent at once. */
  trackEvent(eventName: string, properties: Properties = {}, isLeaving = false) {
    if (eventName.length < 2) return
    if (!this.#client) return void this.#events.push({ eventName, properties, isLeaving })
    if (!this.#isAllowed) return
    this.#client.track(eventName, redact(properties), isLeaving)
    this.#client.setUser({ 'Last Activity': new Date().toISOString() })
  }

  /** A property without a value is taken back. */
  updateSuperProperties(properties: Properties) {
    if (!this.#client) return void this.#superProperties.push(properties)
    if (!this.#isAllowed) return
    for (const name of Object.keys(pick(properties, (_, value) => !isSet(value)))) this.#client.unregister(name)
    this.#client.register(pick(properties, (_, value) => isSet(value)))
  }

  updateUserProperties(properties: Properties) {
    if (!this.#client || !this.#isAllowed) return
    this.#client.setUser(pick(properties, (_, value) => isSet(value)))
    this.#client.unsetUser(Object.keys(pick(properties, (_, value) => !isSet(value))))
  }

  /** The client takes those of the page's own address by itself, so later ones count only when forced. */
  saveCampaignParams(params: Properties, force = false) {
    if (!this.#client) this.#campaign = { ...campaign(params), ...this.#campaign }
    else if (force && this.#isAllowed) this.#client.registerOnce(campaign(params))
  }

  reset({ keepUTM = false } = {}) {
    const kept = keepUTM ? campaign(this.#client?.registered() ?? {}) : {}
    this.#client?.reset()
    if (Object.keys(kept).length) this.updateSuperProperties(kept)
  }

  get #isAllowed() {
    return this.#user?.enable_tracking === true
  }

  #know(user: WhoamiReply) {
    this.#user = user
    if (!user.enable_tracking) {
      this.#events = []
      this.#superProperties = []
      this.#campaign = {}
    } else if (this.#client) this.#identify(this.#client, user)
    else void this.#start()
  }

  async #start() {
    const user = this.#user
    if (this.#client || this.#starting || !user || !this.#place || !this.#isAllowed) return
    this.#starting = true
    try {
      const client = await this.load(user.tracking_id)
      if (this.#isAllowed) this.#begin(client, user)
    } catch (error) {
      console.warn(error)
    } finally {
      this.#starting = false
    }
  }

  #begin(client: AnalyticsClient, user: WhoamiReply) {
    this.#client = client
    // Of somebody who was here before only the campaign stays.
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
    client.registerOnce(this.#campaign)
  }

  #identify(client: AnalyticsClient, { encrypted_user_id: id, email_suffix: suffix }: WhoamiReply) {
    client.identify(id)
    client.setUser({
      'User Email Suffix': suffix,
      // Nobody's address, but one for each.
      $email: `${id.slice(0, 12)}@${suffix}`,
      'User ID': id,
      [`Last Used ${this.#platform === 'web' ? 'Web' : this.#platform} App`]: new Date().toISOString(),
    })
  }
}
