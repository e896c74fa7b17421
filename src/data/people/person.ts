import { emit } from '../../base/events'
import type { HitDesk, SearchHit } from '../../base/records/search'
import { getInitials } from '../../base/utils/string-utils'
import { useLocationData } from '../buildings/location-data-store'
import { useTime } from '../time-store'
import { useUserInfo } from '../user/user-info-store'

declare module '../../base/events' {
  interface Events {
    /** Shows a pin on the map at a coworker's desk. */
    'auraloMap.addCoworkerPin': UserInfo
  }
}

type Person = Partial<
  Pick<SearchHit, 'firstName' | 'lastName' | 'bookedDesks' | 'myDesk' | 'workspaceShared'> & { email: string }
>

/** The signed-in user, or a coworker from the search results. */
export class UserInfo {
  constructor(private readonly person: Person) {}

  static get(): UserInfo {
    return new UserInfo(useUserInfo())
  }

  get email() {
    return this.person.email ?? ''
  }
  get firstName() {
    return this.person.firstName ?? ''
  }
  get lastName() {
    return this.person.lastName ?? ''
  }
  get workspaceShared() {
    return this.person.workspaceShared
  }
  get fullName() {
    return `${this.firstName} ${this.lastName}`.trim()
  }
  get initials() {
    return getInitials(this.fullName)
  }

  /** The person's currently booked desk, falling back to their own desk. */
  get prioritizedDesk(): HitDesk | undefined {
    const { now } = useTime()
    const booking = this.person.bookedDesks?.find(each => each && each.start < now && now < each.end)
    return booking?.desk ?? this.person.myDesk ?? undefined
  }
  get deskBuilding() {
    return useLocationData().findBuilding(this.prioritizedDesk?.buildingId ?? '')
  }
  /** Undefined unless the desk is in the building whose data is loaded. */
  get deskFloor() {
    return useLocationData().findFloor(this.prioritizedDesk?.floorId ?? '')
  }

  /** Does nothing if the person has no desk. */
  showCoworkerOnMap() {
    if (this.prioritizedDesk) emit('auraloMap.addCoworkerPin', this)
  }
}
