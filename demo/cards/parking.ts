/*
 * Simulates free parking spaces for two cards: one shows a single garage, the other lists several
 * sites. Both get their numbers from freeOf, which computes them from the clock, the viewer's time
 * zone and seeded noise. No count is stored, so reads at the same moment agree.
 */
import { seededRandom } from '../seed/seeded-random'
import { HOUR, MINUTE, timeOfDay } from '../seed/days'
import { timeZoneOf, type CardSource, type Viewer } from './card'

/**
 * Simulates the number of free spaces: the car park fills in the morning and empties in the evening, with some noise.
 */
function freeOf(total: number, name: string, viewer: Viewer): number {
  const now = viewer.world.clock.now()
  const timeZone = timeZoneOf(viewer)
  const hour = timeOfDay(timeZone, now) / HOUR
  // The share taken rises by a third per hour from 6:00 and falls towards 19:00, kept between 0.05
  // and 0.9. At 7:30 it is min(1.5, 11.5) / 3 = 0.5, which leaves at most 90 of 180 spaces.
  const taken = Math.min(Math.max(Math.min(hour - 6, 19 - hour) / 3, 0.05), 0.9)
  // The noise changes once a minute and takes at most 8% of the places. With the cap of 0.9 above,
  // the total taken stays below 1 and the result cannot become negative.
  const few = seededRandom(name, Math.floor(now / MINUTE)) * 0.08
  return Math.floor(total * (1 - taken - few))
}

const SITES = [
  { parkingName: 'Garage North', places: 180, sockets: 24 },
  { parkingName: 'Courtyard', places: 20, sockets: 4 },
  { parkingName: 'Lakeside', places: 64, sockets: 0 },
]

/** Its id is a number in the list of cards. */
export const garage: CardSource = {
  id: '1042',
  // The total and the name must match the first entry of SITES, or the two cards would show
  // different numbers for the same garage.
  read: viewer => ({
    id: '1042',
    name: 'Garage',
    order: 4.4,
    kind: 'HERO_PARKING',
    refresh_time: 60,
    content: {
      description: 'Garage North, entrance on Birch Street',
      spots: { available: freeOf(180, 'Garage North', viewer) },
      mapsURL: 'https://example.org/map?to=garage-north',
    },
  }),
}

export const parking: CardSource = {
  id: 'card-park',
  // A site without sockets gets no charging lot at all, rather than one with a count of 0. The
  // longer name gives the sockets noise of their own.
  read: viewer => ({
    id: 'card-park',
    name: 'Parking',
    order: 4.5,
    kind: 'NEW_PARK',
    refresh_time: 60,
    content: SITES.map(({ parkingName, places, sockets }) => ({
      parkingName,
      parkingLots: [
        {
          type: 'normalParking' as const,
          available: freeOf(places, parkingName, viewer),
          totalCount: places,
        },
        ...(sockets
          ? [
              {
                type: 'eChargeParking' as const,
                available: freeOf(sockets, `${parkingName} sockets`, viewer),
                totalCount: sockets,
              },
            ]
          : []),
      ],
    })),
  }),
}
