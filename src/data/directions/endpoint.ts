import type { Id, XY } from '../../base/records/common'

export type EndpointName = 'from' | 'to'

/** A place at which a route starts or ends. */
export interface DirectionsEndpoint {
  name?: string | undefined
  coordinates: XY
  floor: { id: Id; name: string }
  building: { id: Id; fullname: string }
  /** The id of the building's campus. If the building is itself a campus, its own id. */
  campusBuilding?: Id | null | undefined
  /** The place is the device's position. */
  isCurrentPosition?: boolean
}

/** Stands for the nearest emergency exit, which only the server knows. */
export interface EmergencyExit {
  isEmergencyExit: true
}

export type Destination = DirectionsEndpoint | EmergencyExit

export const isEmergencyExit = (end: Destination | null): end is EmergencyExit =>
  end !== null && 'isEmergencyExit' in end
