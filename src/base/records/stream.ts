import type { Id, Ms, XY } from './common'

/** The kinds of data available on the data stream. */
export type DataType = 'favorites' | 'recent_locations' | 'desk' | 'room' | 'user_reservations' | 'check_ins'

/** One frame from the app on the data stream. */
export interface ClientFrame {
  messages: {
    actionStr: string
    dataType?: DataType
    requestMap?: Record<string, unknown>
    transMap: { transId?: string; apiVersion: 1 }
  }[]
}

/** One frame from the server: responses, which echo the request's `transId`, and pushes, which have none. */
export interface ServerFrame {
  replies: {
    dataType: DataType
    actionStr: string
    transMap?: { transId?: string }
    responseMap: Record<string, unknown>
  }[]
}

/** A zone or desk that the user saved. At most one favorite is marked as the user's own desk. */
export interface Favorite extends XY {
  id: Id
  itemType: 'location' | 'desk'
  /** A zone or a desk. */
  itemId: Id
  /** The zone. */
  locationId: Id
  name?: string
  myDesk?: boolean
}

/** A location that the user visited recently. */
export interface Recent extends XY {
  id: Id
  locationId: Id
  zoneName: string
  floorName: string
  buildingShortName: string
  buildingFullName: string
}

/** Why a request on the stream failed. */
export interface StreamFailure {
  errorType: string
  errorMessage: string
  errorDescription?: string
  errorParams?: Record<string, unknown>
}

/** The check-in state of a desk reservation. */
export interface DeskCheckIn {
  checkInId: Id
  reservationId: Id
  /** 0 and 4: may check in; 1 and 2: has checked in; others: no check-in. */
  status: number
  /** E-mail. */
  organizer: string
  isModalShown: boolean
  autoCancel: boolean
  start: Ms
  release: Ms
  deskId: Id
  deskName: string
  algoliaObjectId: string
  buildingId: Id
  buildingShortname: string
  floorId: Id
  coordinates: XY
}
