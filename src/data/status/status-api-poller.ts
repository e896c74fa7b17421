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
    /** The user's zone, floor, building or coordinates changed. */
    'LocationInfo.userMoved': { from: LocationInfo; to: LocationInfo }
    /** The user did not move, but the zones that overlap theirs (see `otherModeZones`) changed. */
    'LocationInfo.otherModeZonesChanged': undefined
    'status-api.surveys.statusData': NonNullable<StatusReply['surveys']>
    'lightSwitch/replace': StatusResponse

    /** The user made a request, such as a vote or a room booking. */
    'userRequest.made': { requestType: 'air' | 'light' | 'scene' | 'shade' | 'bookRoom' | 'workRequest' }
    /** Triggers an immediate status request. */
    'statusAPIPoller.checkStatus': undefined
    /** The user moved to another building, so the stored zone is no longer valid. */
    'statusAPIPoller.clearLocation': undefined
  }
}
declare module '../../base/services' {
  interface ServiceRegistry {
    StatusAPIPoller: StatusAPIPoller
  }
}

const PERIOD = 60_000
/** Poll interval while a comfort request is pending. It applies for `PENDING_RUN` ms after the last pending status. */
const PENDING_PERIOD = 10_000
const PENDING_RUN = 180_000

const PATH = '/building/_current/'

/** A change of any of these is a move. The name is not enough: an air zone and a light zone may share one. */
const PLACE_MEMBERS = ['zoneID', 'mode', 'zoneName', 'floorName', 'building', 'coordinates'] as const

/** `zoneID` is the user's zone. If that is an air or light zone inside a room, `roomZoneID` is the room. */
export type WorkRequestConfig = { zoneID?: Id; roomZoneID?: Id } & Partial<NonNullable<StatusReply['work_order']>>

/** Polls the user's zone and its comfort status, and emits events when they change. */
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
    // After either event, a poll in flight would put the user back into the old building.
    on('statusAPIPoller.clearLocation', () => {
      this.#beginRequest()
      this.#location.value = { zoneIsValid: false }
    })
    on('currentBuilding.changed', () => {
      this.#beginRequest()
      if (this.#location.value.zoneIsValid === undefined) void this.checkStatus()
    })
    // A zone can appear later: the user chose one on another device, or the server was still starting up.
    on('whereami.answered', () => {
      if (this.#location.value.zoneIsValid === false && useWhereami().lastZoneId) void this.checkStatus()
    })
  }

  getLocationInfo = (): LocationInfo => this.#location.value
  /** Resolves once the server has reported the user's zone, or that there is none. */
  getLocationInfoPromise = dataWhenAvailable(() =>
    'zoneIsValid' in this.#location.value ? this.#location.value : null,
  )
  getZoneStatus = (): Partial<ZoneStatus> => this.#zoneStatus.value
  getWorkRequestConfig = (): WorkRequestConfig => this.#workRequestConfig.value
  getErrorAnnouncements = (): Announcement[] => this.#announcements.value.error ?? []
  getWarningAnnouncements = (): Announcement[] => this.#announcements.value.warning ?? []
  /** Minutes until the user may vote again; null if they are not locked out. */
  getLockout = (): number | null => this.#lockout.value

  /**
   * Never rejects. The first successful response starts the polling, and a 404 (no zone) stops it. With `keepsError`, the
   * status of a failed vote stays until the next poll, unless the response shows that the vote has arrived after all, or
   * that the user is in another zone now.
   */
  async checkStatus({ keepsError = false } = {}): Promise<void> {
    const isNewest = this.#beginRequest()
    const { zoneIsValid: wasKnown, zoneID } = this.#location.value
    try {
      const reply = await request('host', 'GET', PATH)
      if (!isNewest()) return
      this.#apply(parseStatusResponse(reply))
      const hasMoved = this.#location.value.zoneID !== zoneID
      if (keepsError && !hasMoved && this.getLockout() === null) this.setErrorStatus()
      // Schedules another poll even if the body was empty.
      if (!this.#poller.running) this.#poller.postpone()
    } catch (error) {
      const status = statusOf(error)
      if (!isNewest() || status === 403) return
      if (status === 404) {
        this.#poller.stop()
        // Polling has stopped, so a pending status or lockout from the old zone would otherwise never clear.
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

  /** Applies the response to a move, and makes any poll in flight stale. Throws if the response is not a status. */
  processStatusResponse(reply: unknown) {
    this.applyStatus(parseStatusResponse(reply))
  }

  /** Applies the validated response to a vote, and makes any poll in flight stale. */
  applyStatus(status: StatusResponse | undefined) {
    this.#beginRequest()
    this.#apply(status)
  }

  /** Optimistically shows the user's vote and starts the lockout, before the server responds. */
  setComplaintStatus(kind: VoteKind | 'sending-feedback') {
    this.#beginRequest()
    this.#zoneStatus.value = { ...this.#zoneStatus.value, statusDisplayKey: kind }
    const now = Date.now() / 1000
    this.#lockUntil(now + (this.#zoneStatus.value.defaultLockout ?? 0), now)
  }

  /** Shows that the user's vote failed, and lifts the lockout. */
  setErrorStatus() {
    this.#zoneStatus.value = { ...this.#zoneStatus.value, statusDisplayKey: 'error' }
    this.#lockout.value = null
  }

  #apply(reply: StatusResponse | undefined) {
    if (!reply) return
    const { status, location } = reply
    const zone = status && { ...reply, status }
    this.#pendingUntil = zone && isRequestPending(zone) ? Date.now() + PENDING_RUN : 0
    if (this.#poller.running) this.#poller.postpone()
    else void this.#poller.restart()
    this.#zoneStatus.value = zone ? toZoneStatus(zone) : {}
    this.#workRequestConfig.value = {
      zoneID: location?.zone_id,
      roomZoneID: location?.other_mode_zones?.room,
      ...reply.work_order,
    }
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
    if (PLACE_MEMBERS.some(changed)) emit('LocationInfo.userMoved', { from, to })
    else if (from.otherModeZones && changed('otherModeZones')) emit('LocationInfo.otherModeZonesChanged')
  }
}
