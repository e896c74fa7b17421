/*
 * Makes up a plausible past for a zone without storing anything. Each weekday offers three time
 * slots, and seeded draws decide whether a slot has a vote, who cast it, when and of what kind.
 * Votes from the last hour or later are left out.
 */
import type { Id, Ms } from '../../src/base/records/common'
import { seededRandom, pick } from '../seed/seeded-random'
import { addDays, dayAt, HOUR, momentAt, weekdayOf } from '../seed/days'
import { zones } from '../seed/locations'
import { people } from '../seed/people'
import type { Vote } from './air'

/**
 * The 21 days include today and contain 15 weekdays, so there are at most 45 votes.
 */
const WEEKS = 3
/** Morning votes tend to be "too cold", afternoon votes "too hot". */
const TIMES = [
  { hour: 8, kinds: ['toocold', 'toocold', 'none'] },
  { hour: 11, kinds: ['none', 'toocold', 'toohot'] },
  { hour: 14, kinds: ['toohot', 'toohot', 'none'] },
] as const

/** Generates the vote history of recent weeks, newest first. About half of the time slots get a vote. */
export function earlierVotes(zoneId: Id, now: Ms, seed: number): Vote[] {
  const { building, floor } = zones.get(zoneId)!
  const timeZone = building.tz ?? 'UTC'
  const neighbours = people.filter(({ floorId }) => floorId === floor.id)
  const today = dayAt(timeZone, now)
  return Array.from({ length: 7 * WEEKS }, (_, i) => addDays(today, -i))
    .filter(day => weekdayOf(day) < 5)
    .flatMap(day =>
      TIMES.flatMap(({ hour, kinds }): Vote[] => {
        // Together with a label such as 'who', these parts seed each draw, so the draws of one
        // slot differ in their seed.
        const seedParts = [zoneId, day, hour, seed]
        if (seededRandom('asks', ...seedParts) < 0.5) return []
        const { firstName, lastName } = pick(neighbours.length > 0 ? neighbours : people, 'who', ...seedParts)
        // A slot spans three hours, so slots never overlap: hour 14 with a draw of 0.5 gives 15.5
        // hours, or 15:30.
        const at = Math.round(momentAt(timeZone, day) + (hour + 3 * seededRandom('when', ...seedParts)) * HOUR)
        return [{ kind: pick(kinds, 'what', ...seedParts), by: `${firstName} ${lastName}`, at }]
      }),
    )
    .filter(({ at }) => at < now - HOUR)
    .sort((a, b) => b.at - a.at)
}
