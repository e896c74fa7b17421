/*
 * Describes the cards that the server supplies for the home page. `CardContents` maps each kind to
 * the shape of its content, and `HomeCard` turns that map into a union, so checking `kind` also
 * narrows `content`. A new entry in the map extends the union by itself. These are compile-time
 * types only; nothing here validates a response.
 */
import type { Day, Id, Iso, Sec } from './common'

interface CardOf<K extends string, C> {
  id: Id
  name: string
  /** Sort key, ascending. Built-in cards use values from 0.2 to 3.3. */
  order: number
  kind: K
  /**
   * If present, it has the same literal type as `kind`, so it cannot name a different kind.
   */
  template_kind?: K
  /** Selects the component if the kind is unknown. */
  componentName?: string
  endpoint?: string
  /** Refresh interval in seconds. 0 or missing disables refreshing. */
  refresh_time?: number
  content: C
  button?: { title?: string; url?: string }
  logoUrl?: string
  queryKey?: string
  responseStatusCode?: string
  responseStatusMessage?: string
}

interface Named {
  id: Id
  name: string
}

export interface TrainCell {
  values: string[]
  styleClass: string
  styleValues: string
}

/**
 * Expands to six optional keys, from `column1` to `column3Description`, so a row may lack any
 * cell.
 */
export type TableRow = Partial<Record<`column${1 | 2 | 3}` | `column${1 | 2 | 3}Description`, string>>

export interface Restaurant {
  name: string
  url?: string
  /**
   * Either occupancy figure can be missing independently, so a ratio needs both, and a maximum
   * above 0.
   */
  maximumOccupancy?: number
  currentOccupancy?: number
  lastUpdated?: Iso
  /** 24 hourly values, starting at 1:00. */
  hourlyTrend?: number[]
  menus: { date: Day; dishes: Dish[] }[]
}

export interface Dish {
  name: string
  description: string
  /** -1: not known. */
  calories: number
  /**
   * Convert before calculating: with a string price, `+` joins text, so 3 + "4" gives "34".
   */
  priceExternal: number | string
  priceInternal: number | string
  currencySymbol: string
}

export interface Locker {
  lockerId: Id
  lockerBankId: Id
  fullDoorNumber: string
  /** "LOCKER_UNLOCKED", "LOCKER_EXPIRED", "LOCKER_LOCKED" or anything else. */
  status: string
  /** Seconds, or "disabled". */
  openTime: string
  selfReleaseAllowed: boolean
}

export interface WorkOrderForm {
  client: string
  useDbBuildingOptions: boolean
  requestTypes: { name: string; categories: string[] }[]
  buildingOptions: string[]
  floor: string
  spaceDescription: string
  allowImages: boolean
  allowAnonymous: boolean
}

/** The response to a submission may hold only this. */
export interface WorkOrderResult {
  workOrderId: string
  /** "NONE" means success. */
  errorCode: string
}

/** The `content` type of each card kind. */
export interface CardContents {
  html: string | null
  TRANSIT: {
    /**
     * Unlike the entries of `stations`, this one may have no id, so a lookup by id can fail.
     */
    defaultStation: { id?: Id; name: string; displayName: string }
    stations: Named[]
    departures: { destination: string; minutesUntil: number; imageUrl?: string }[]
  }
  TABLE_TRAINS: {
    title: string
    text: string
    logoURL?: string
    /**
     * Each row has all three cells, as the record's keys are required.
     */
    entries: Record<'left' | 'center' | 'right', TrainCell>[]
    stations: { codeName: string; displayName: string }[]
    cardInput: { customStation: string }
    /**
     * Separate from the card's own `button`, whose title and url are both optional.
     */
    button?: { title: string; url: string }
  }
  TABLE_GENERIC: {
    title: string
    text?: string
    logoURL?: string
    noHeader: boolean
    column1Name: string
    column2Name: string
    column3Name: string
    entries: TableRow[]
    button?: { url: string }
  }
  MENU: { restaurants: Restaurant[] }
  HERO_PARKING: { description: string; spots: { available: number }; mapsURL: string }
  /**
   * The content is the array itself, without an enclosing object.
   */
  NEW_PARK: {
    parkingName: string
    parkingLots: { type: 'normalParking' | 'eChargeParking'; available: number; totalCount: number }[]
  }[]
  /**
   * Every field is optional, so an empty object is valid content and each part needs its own
   * check.
   */
  LOCKERS: {
    lockerBanks?: { bankId: Id; name: string }[]
    selectedBank?: { name: string; lockerGroups: { groupId: Id; name: string }[] }
    reservedLockerGroup?: { name: string }
    reservedLocker?: Locker
  }
  ELEVATOR: {
    buildingfloors: { id: Id; shortname: string }[]
    elevatorName: string
    callStatus: 'NONE' | 'PENDING' | 'DONE' | 'ERROR'
    /**
     * Required for every `callStatus`, so its presence alone does not signal an error.
     */
    errorReason: string
  }
  MEETINGS: {
    needsLogin: boolean
    providerId: Id
    meetings: {
      id: Id
      name: string
      startTime: Iso
      endTime: Iso
      responseStatus: string
      location?: string
      conferenceLink?: string
      /** "0": not booked through the app. */
      auraloBookingId?: Id
    }[]
  }
  YAMMER: {
    title: string
    subtitle: string
    posts: {
      text: string
      hasAttachment: boolean
      datetime: Iso
      userName: string
      userIconUrl?: string
      conversationUrl: string
    }[]
    button: { url: string }
  }
  PELLAMY: {
    title: string
    subtitle: string
    records: {
      author_initials: string
      header: string
      short_text: string
      /**
       * Seconds inside an object, not an ISO string as in the `YAMMER` posts. A `Date` needs
       * milliseconds: 1700000000 becomes 1700000000000.
       */
      creation_date: { seconds: Sec }
      relative_url: string
    }[]
    button: { url: string }
  }
  /** Unused. */
  TOBRA: '' | null
  /**
   * The two shapes have no field in common, so tell them apart by the presence of one, such as
   * `errorCode`.
   */
  WORK_ORDER: WorkOrderForm | WorkOrderResult
  /** `loginUrl` has a `redirect_uri` parameter. */
  WORKDOTCOM: { loggedIn: boolean; loginUrl: string }
}

/** A card of the home page that the server defines. */
export type HomeCard = { [K in keyof CardContents]: CardOf<K, CardContents[K]> }[keyof CardContents]
