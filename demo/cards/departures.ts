/*
 * Serves a bus card and a train card from one fixed timetable. Waiting times are computed from the
 * world's clock at each read, so nothing has to be updated as time passes. A PATCH goes through
 * `choose`, which stores the station for that card and user, and the card is then read again so
 * that the reply shows the new choice. The two cards identify a station differently: the bus card
 * by `id`, the train card by `codeName`.
 */
import type { HomeCard } from '../../src/base/records/cards'
import type { Id, Ms } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { MINUTE } from '../seed/days'
import { timeZoneOf, type CardSource, type Viewer } from './card'

interface Station {
  id: Id
  codeName: string
  name: string
  displayName: string
  /** `every` is the interval in minutes; `first` is the minute of the first departure in each hour. */
  lines: [line: string, destination: string, every: number, first: number, platform: string][]
}

/**
 * The first station is the default for a user who has not chosen one, so the order of this list
 * matters.
 */
const STATIONS: readonly Station[] = [
  {
    id: 'st-1',
    codeName: 'CEN',
    name: 'Central',
    displayName: 'Central Station',
    lines: [
      ['s1', 'Airport', 10, 4, 'Platform 2'],
      ['s7', 'Lakeside', 20, 11, 'Platform 3'],
      ['u2', 'Old Town', 6, 1, 'Platform 1, below'],
      ['120', 'University', 15, 8, 'Stop C'],
    ],
  },
  {
    id: 'st-2',
    codeName: 'HAR',
    name: 'Harbour',
    displayName: 'Harbour Bridge',
    lines: [
      ['m10', 'Central', 10, 3, 'Towards the town'],
      ['m10', 'Fish Market', 10, 7, 'Towards the pier'],
      ['120', 'Birch Park', 30, 12, 'Stop A'],
    ],
  },
  {
    id: 'st-3',
    codeName: 'BIR',
    name: 'Birch Park',
    displayName: 'Birch Park, main entrance',
    lines: [
      ['120', 'Central', 15, 2, 'Across the street'],
      ['120', 'Harbour', 30, 9, 'This side'],
    ],
  },
]

/** The next three departures of each line, earliest first. */
function departuresFrom({ lines }: Station, now: Ms) {
  // Whole minutes since the epoch. The intervals in the table all divide 60, which is why `first`
  // falls on the same minute of every UTC hour; with an interval of 7, for example, it would
  // drift.
  const minute = Math.floor(now / MINUTE)
  return lines
    .flatMap(([line, destination, every, first, platform]) => {
      // In JavaScript `%` keeps the sign of its left operand, so the interval is added and the
      // remainder taken again. For Old Town (every 6, first 1) at minute 5, (1 - 5) % 6 is -4, and
      // adding 6 gives 2: the next one leaves at minute 7. A departure in the current minute gives
      // 0.
      const next = (((first - minute) % every) + every) % every
      return [0, 1, 2].map(i => ({ line, destination, platform, minutesUntil: next + i * every }))
    })
    .sort((a, b) => a.minutesUntil - b.minutesUntil)
}

/** The selected station, by card and user. */
const createChoices = () => new Map<string, Station>()
const keyOf = (cardId: Id, { user }: Viewer) => `${cardId} ${user.name}`

const stationOn = (cardId: Id, viewer: Viewer) =>
  viewer.world.of(createChoices).get(keyOf(cardId, viewer)) ?? STATIONS[0]!

function choose(cardId: Id, viewer: Viewer, name: 'id' | 'codeName', input: unknown): void {
  const station = STATIONS.find(station => station[name] === fieldsOf(input).customStation)
  // The error is thrown while the arguments are evaluated, before `set` runs, so an unknown
  // station leaves the earlier choice in place.
  viewer.world.of(createChoices).set(keyOf(cardId, viewer), station ?? throwHttpError(400, 'no such station'))
}

function readBuses(viewer: Viewer): HomeCard {
  const station = stationOn('card-bus', viewer)
  const { id, name, displayName } = station
  const departures = departuresFrom(station, viewer.world.clock.now())
  return {
    id: 'card-bus',
    name: 'Bus and tram',
    order: 4,
    kind: 'TRANSIT',
    refresh_time: 60,
    content: {
      defaultStation: { id, name, displayName },
      stations: STATIONS.map(({ id, name }) => ({ id, name })),
      departures: departures.map(({ line, destination, minutesUntil }) => ({
        destination,
        minutesUntil,
        imageUrl: `${viewer.origin}/media/line-${line}.svg`,
      })),
    },
  }
}

function readTrains(viewer: Viewer): HomeCard {
  const station = stationOn('card-trains', viewer)
  const now = viewer.world.clock.now()
  const time = new Intl.DateTimeFormat('en-GB', { timeZone: timeZoneOf(viewer), timeStyle: 'short' })
  const cell = (...values: string[]) => ({ values, styleClass: '', styleValues: '' })
  /** The third train is always late. */
  function describeWait(index: number, minutesUntil: number) {
    // `index` counts through the sorted departures of all lines together. For Central at 09:00 UTC
    // the waits begin with 1, 4 and 7 minutes, so the third entry is announced for 7 + 12 = 19
    // minutes from now, written in the building's time zone.
    if (index === 2) return `Delayed, expected ${time.format(now + (minutesUntil + 12) * MINUTE)}`
    return minutesUntil === 0 ? 'now' : `${minutesUntil} min`
  }
  return {
    id: 'card-trains',
    name: 'Trains',
    order: 4.1,
    kind: 'TABLE_TRAINS',
    refresh_time: 60,
    content: {
      title: 'Trains',
      text: station.displayName,
      logoURL: `${viewer.origin}/media/train.svg`,
      entries: departuresFrom(station, now).map(({ line, destination, platform, minutesUntil }, index) => ({
        left: cell(`${viewer.origin}/media/line-${line}.svg`),
        center: cell(`<b>${destination}</b>`, platform),
        right: cell(describeWait(index, minutesUntil)),
      })),
      stations: STATIONS.map(({ codeName, displayName }) => ({ codeName, displayName })),
      cardInput: { customStation: station.codeName },
      button: { title: 'Whole timetable', url: 'https://example.org/timetable' },
    },
  }
}

export const buses: CardSource = {
  id: 'card-bus',
  read: readBuses,
  change(viewer, { updateInput }) {
    choose('card-bus', viewer, 'id', updateInput)
    return readBuses(viewer)
  },
}

export const trains: CardSource = {
  id: 'card-trains',
  read: readTrains,
  change(viewer, { cardInput }) {
    choose('card-trains', viewer, 'codeName', cardInput)
    return readTrains(viewer)
  },
}
