import { shallowRef } from 'vue'
import { emit, on } from '../../base/events'
import { http, request, statusOf } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import { Poller } from '../../base/poller'
import { dataWhenAvailable } from '../../base/promises'
import type { Announcement, StatusReply, VoteKind } from '../../base/records/comfort'
import type { Id, Sec } from '../../base/records/common'
import { deepEqual } from '../../base/utils/object-utils'
import { useWhereami } from '../place/whereami-store'
import { toLocationInfo, type KnownLocation, type LocationInfo } from './location-info'
import { usePastActivity } from './past-activity-store'
import { parseStatusResponse, type StatusResponse } from './status-reply'
import { isRequestPending, minutesUntil, toZoneStatus, type ZoneStatus } from './zone-status'

declare module '../../base/events' {
  interface Events {
    'LocationInfo.updated': LocationInfo
    /** The user sits elsewhere now. */
    'LocationInfo.userMoved': { from: LocationInfo; to: LocationInfo }
    /** The user did not move, but the zones around them were laid out anew. */
    'LocationInfo.otherModeZonesChanged': undefined
    'status-api.surveys.statusData': NonNullable<StatusReply['surveys']>
    'lightSwitch/replace': StatusResponse

    /** The user asked the building for something. */
    'userRequest.made': { requestType: 'air' | 'light' | 'scene' | 'shade' | 'bookRoom' | 'workRequest' }
    /** Asks for the status at once. */
    'statusAPIPoller.checkStatus': undefined
    /** The user went to another building: what was known of their zone no longer counts. */
    'statusAPIPoller.clearLocation': undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    StatusAPIPoller: StatusAPIPoller
  }
}

const PERIOD = 60_000
/** While the building works on a request, but not for long without a word from it. */
const PENDING_PERIOD = 10_000
const PENDING_RUN = 180_000

const PATH = '/building/_current/'

type WorkRequestConfig = { zoneID?: Id } & Partial<NonNullable<StatusReply['work_order']>>

/** Knows in which zone the user sits and how the comfort stands there, and tells everybody. */
export class StatusAPIPoller {
  readonly #location = shallowRef<LocationInfo>({})
  readonly #zoneStatus = shallowRef<Partial<ZoneStatus>>({})
  readonly #workRequestConfig = shallowRef<WorkRequestConfig>({})
  readonly #announcements = shallowRef<Partial<Record<'error' | 'warning', Announcement[]>>>({})
  readonly #lockout = shallowRef<number | null>(null)
  readonly #beginRequest = createRequestGuard()
  #pendingUntil = 0
  readonly #poller = new Poller(
    () => this.checkStatus(),
    () => (Date.now() < this.#pendingUntil ? PENDING_PERIOD : PERIOD),
  )

  constructor() {
    on('statusAPIPoller.checkStatus', () => void this.checkStatus())
    on('statusAPIPoller.clearLocation', () => (this.#location.value = { zoneIsValid: false }))
    // They chose a zone on another device, or a server that was starting had known of none.
    on('whereami.answered', () => {
      if (this.#location.value.zoneIsValid === false && useWhereami().lastZoneId) void this.checkStatus()
    })
  }

  getLocationInfo = (): LocationInfo => this.#location.value
  /** Waits until the server has said where the user is, or that it does not know. */
  getLocationInfoPromise = dataWhenAvailable(() =>
    'zoneIsValid' in this.#location.value ? this.#location.value : null,
  )
  getZoneStatus = (): Partial<ZoneStatus> => this.#zoneStatus.value
  getWorkRequestConfig = (): WorkRequestConfig => this.#workRequestConfig.value
  getErrorAnnouncements = (): Announcement[] => this.#announcements.value.error ?? []
  getWarningAnnouncements = (): Announcement[] => this.#announcements.value.warning ?? []
  /** Minutes until the user may ask for something again. */
  getLockout = (): number | null => this.#lockout.value

  /** Never fails. The first good answer begins the polling, and "no zone" ends it. */
  async checkStatus(): Promise<void> {
    const isNewest = this.#beginRequest()
    const wasKnown = this.#location.value.zoneIsValid
    try {
      const reply = await request('host', 'GET', PATH)
      if (!isNewest()) return
      this.#apply(reply)
      // The page of some gateway is no answer, so the question stands.
      if (!this.#poller.running) this.#poller.postpone()
    } catch (error) {
      const status = statusOf(error)
      if (!isNewest() || status === 403) return
      if (status === 404) {
        this.#poller.stop()
        // Nobody would ever take back what was on its way in the lost zone.
        this.#zoneStatus.value = {}
        this.#lockout.value = null
        this.#moveTo({ zoneIsValid: false })
      } else if (!wasKnown) {
        emit('AppLoadError', {
          'Error Message': 'HTTP error response to initial Status API request',
          'Error Code': status,
          'Request URL': http.server + PATH,
        })
      }
    }
  }

  /** Takes the answer to a vote or a change of place. What was asked before it is out of date. */
  processStatusResponse(reply: unknown) {
    this.#beginRequest()
    this.#apply(reply)
  }

  /** Shows what the user has just asked for, and locks them out, before the server has answered. */
  setComplaintStatus(kind: VoteKind | 'sending-feedback') {
    this.#beginRequest()
    this.#zoneStatus.value = { ...this.#zoneStatus.value, statusDisplayKey: kind }
    const now = Date.now() / 1000
    this.#lockUntil(now + (this.#zoneStatus.value.defaultLockout ?? 0), now)
  }

  /** What the user has just asked for did not arrive, so nothing locks them out. */
  setErrorStatus() {
    this.#zoneStatus.value = { ...this.#zoneStatus.value, statusDisplayKey: 'error' }
    this.#lockout.value = null
  }

  #apply(answer: unknown) {
    const reply = parseStatusResponse(answer)
    if (!reply) return
    const { status, location } = reply
    const zone = status && { ...reply, status }
    this.#pendingUntil = zone && isRequestPending(zone) ? Date.now() + PENDING_RUN : 0
    if (this.#poller.running) this.#poller.postpone()
    else void this.#poller.restart()
    this.#zoneStatus.value = zone ? toZoneStatus(zone) : {}
    this.#workRequestConfig.value = { zoneID: location?.zone_id, ...reply.work_order }
    emit('lightSwitch/replace', reply)
    if (location) this.#moveTo(toLocationInfo(reply, location))
    this.#announcements.value = reply.announcements ?? {}
    if (reply.surveys) emit('status-api.surveys.statusData', reply.surveys)
    usePastActivity().replace(reply.recent_complaints)
    this.#lockUntil(reply.lockout ?? 0, reply.server_time)
  }

  #lockUntil(end: Sec, now: Sec) {
    this.#lockout.value = end > now ? minutesUntil(end, now) : null
  }

  #moveTo(to: LocationInfo) {
    const from = this.#location.value
    if (deepEqual(from, to)) return
    const changed = (member: keyof KnownLocation) => !deepEqual(from[member], to[member])
    this.#location.value = to
    emit('LocationInfo.updated', to)
    if (changed('zoneName') || changed('floorName') || changed('building') || changed('coordinates'))
      emit('LocationInfo.userMoved', { from, to })
    else if (from.otherModeZones && changed('otherModeZones')) emit('LocationInfo.otherModeZonesChanged')
  }
}
