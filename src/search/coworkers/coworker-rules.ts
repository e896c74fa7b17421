import type { Ms } from '../../base/records/common'
import type { SearchHit } from '../../base/records/search'
import { t } from '../../base/translator'
import { indexBy } from '../../base/utils/object-utils'
import type { SearchHitRecord } from '../../data/search/search-back-end'
import { fitsChoice, type ActiveSubfilters } from '../filters/subfilters'
import type { Hit } from '../hits/hit'
import { texts } from './texts'

export type BookedDesk = NonNullable<SearchHit['bookedDesks']>[number]

/** A record without the flag counts as sharing. */
export const sharesWorkspace = ({ workspaceShared }: Hit): boolean => Boolean(workspaceShared ?? true)

/** Keeps each coworker's bookings that have not ended and fit the subfilters, earliest first. */
export function trimCoworkers(hits: readonly SearchHitRecord[], subfilters: ActiveSubfilters, now: Ms) {
  const { bookedDesksStartTime: from, bookedDesksEndTime: to, floorSelected, neighborhood } = subfilters
  const isWanted = ({ start, end, desk }: BookedDesk) =>
    end > now &&
    (!from || !to || (from <= start && start <= to)) &&
    fitsChoice(floorSelected, desk.floorId) &&
    fitsChoice(neighborhood, desk.neighborhoodId)

  return hits
    .filter(({ hitType }) => hitType === 'user')
    .map(hit => ({
      ...hit,
      bookedDesks: (hit.bookedDesks ?? [])
        .filter(each => each?.desk && isWanted(each))
        .sort((a, b) => a.start - b.start),
    }))
    .filter(({ bookedDesks }) => bookedDesks.length > 0 || !subfilters.onlyUsersWithReservations)
}

export const lacksDeskName = ({ bookedDesks }: Hit): boolean => bookedDesks?.some(({ desk }) => !desk.name) ?? false

/** Fills in the missing names of booked desks from `deskHits`. */
export function appendMissingDeskData(coworkers: readonly SearchHitRecord[], deskHits: readonly Hit[]) {
  const hitsById = indexBy(deskHits, ({ id }) => id)
  function complete(booking: BookedDesk): BookedDesk {
    const hit = hitsById[booking.desk.id]
    if (booking.desk.name || !hit) return booking
    const { visname: name = '', floorName = '', buildingShortname = '' } = hit
    return { ...booking, desk: { ...booking.desk, name, floorName, buildingShortname } }
  }
  return coworkers.map(coworker => ({ ...coworker, bookedDesks: (coworker.bookedDesks ?? []).map(complete) }))
}

/** From 4 for a person with bookings who shares their workspace, down to 1 for neither. */
const coworkerRank = (hit: Hit) => 1 + (hit.bookedDesks?.length ? 2 : 0) + (sharesWorkspace(hit) ? 1 : 0)
const compareNames = new Intl.Collator().compare

export const compareCoworkers = (a: Hit, b: Hit): number =>
  coworkerRank(b) - coworkerRank(a) ||
  compareNames(a.firstName ?? '', b.firstName ?? '') ||
  compareNames(a.lastName ?? '', b.lastName ?? '')

/** `one` and `many` are the untranslated texts for a single booking and for several. */
export function describeBookingCount(count: number, one: string, many: string): string {
  if (count === 0) return t(texts.noReservations)
  return count === 1 ? `1 ${t(one)}` : t(many, { count })
}
