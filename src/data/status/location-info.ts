import type { StatusLocation, StatusReply } from '../../base/records/comfort'
import type { Id, XY } from '../../base/records/common'
import type { ZoneMode } from '../../base/records/places'
import type { StatusResponse } from './status-reply'

/** The zone in which the user sits. */
export interface KnownLocation {
  zoneIsValid: true
  mode: ZoneMode
  /** The zones that overlap this one, by their mode: for an air zone, its room and its light zone. */
  otherModeZones: Partial<Record<ZoneMode, Id>>
  zoneName: string
  zoneID: Id
  floorName: string
  floorId: Id
  building: { shortname: string; fullname: string; id: Id }
  coordinates: XY | undefined
  /** The zone acts only when a second person agrees. */
  buddyMode: boolean
  coolingOnly: boolean
  buildingIsOff: boolean
  disabled: boolean
  airStatus: StatusReply['ambient_air']
  /** Degrees Fahrenheit. */
  temperature: number | undefined
  branding: unknown
  offHoursOnly: boolean
  showTimer: boolean
  conflictCausingActions: StatusReply['conflict_causing_actions']
  feedbackOnly: boolean
  workRequestsEnabled: boolean
}

/** `zoneIsValid` is false if the server knows no zone for the user, and missing before the first response. */
type UnknownLocation = { zoneIsValid?: false } & { [K in Exclude<keyof KnownLocation, 'zoneIsValid'>]?: undefined }

export type LocationInfo = KnownLocation | UnknownLocation

export function toLocationInfo(reply: StatusResponse, location: StatusLocation): KnownLocation {
  const { mode, building } = reply
  return {
    zoneIsValid: true,
    mode,
    otherModeZones: location.other_mode_zones,
    zoneName: location.visname,
    zoneID: location.zone_id,
    floorName: location.floor,
    floorId: location.floor_id,
    building: {
      shortname: building?.shortname ?? '',
      fullname: building?.fullname ?? '',
      id: building?.id ?? '',
    },
    coordinates: location.coordinates,
    buddyMode: location.buddy_mode,
    coolingOnly: mode === 'air' && location.heat_works === false,
    buildingIsOff: reply.status?.[0] === 'off',
    disabled: location.disabled,
    airStatus: reply.ambient_air,
    temperature: reply.temperatures?.temperature,
    branding: reply.branding,
    offHoursOnly: location.off_hours_only,
    showTimer: location.show_timer,
    conflictCausingActions: reply.conflict_causing_actions,
    feedbackOnly: location.feedback_only,
    workRequestsEnabled: Boolean(reply.work_order),
  }
}
