/*
 * Assigns cards to buildings and defines a few small cards in place. The card routes look up
 * `decks` by the user's building and read the sources in array order, which is also the order of
 * the list reply. A source that two buildings share, such as `office`, has one id, so a test
 * override of it applies in both. A source without `change` is read-only, and a PATCH to it is
 * answered with 405.
 */
import type { HomeCard } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { officeDaysOf } from '../workdotcom/office-days'
import type { CardSource } from './card'
import { buses, trains } from './departures'
import { events, feed, reports } from './feeds'
import { brokenLift, lifts } from './lifts'
import { lockers } from './lockers'
import { meetings } from './meetings'
import { garage, parking } from './parking'
import { restaurants } from './restaurants'
import { harborService, service } from './service'

const office: CardSource = {
  id: 'card-office',
  // The address of the done page travels inside a query parameter, so it is encoded as a whole;
  // its own colon and slashes must not be read as part of the outer URL.
  read: ({ world, user, origin }) => ({
    id: 'card-office',
    name: 'Work.com',
    order: 6.4,
    kind: 'WORKDOTCOM',
    content: {
      loggedIn: officeDaysOf(world, user.name).isSignedIn,
      loginUrl: `${origin}/workdotcom/demo/login?redirect_uri=${encodeURIComponent(`${origin}/workdotcom/demo/done`)}`,
    },
  }),
}

const assistant: CardSource = {
  id: 'card-ask',
  read: () => ({ id: 'card-ask', name: 'Ask', order: 8, kind: 'TOBRA', queryKey: 'q', content: '' }),
}

/** The cards of Birch Works demonstrate error states. */
const blockedLockers: CardSource = {
  id: 'card-lockers-works',
  read: () => ({
    id: 'card-lockers-works',
    name: 'Lockers',
    order: 5,
    kind: 'LOCKERS',
    responseStatusCode: '403',
    content: {},
  }),
}
const fromTheFuture: CardSource = {
  id: 'card-hologram',
  // The cast through `unknown` switches off the check against `HomeCard`, so the card can have a
  // kind that the type does not list.
  read: () =>
    ({ id: 'card-hologram', name: 'Hologram', order: 9, kind: 'HOLOGRAM', content: {} }) as unknown as HomeCard,
}

/** Cards by building id. Buildings that are not listed have no cards. */
export const decks: Record<Id, readonly CardSource[]> = {
  'b-hq': [
    buses,
    trains,
    events,
    restaurants,
    garage,
    parking,
    lockers,
    lifts,
    feed,
    reports,
    service,
    office,
    meetings,
    assistant,
  ],
  'b-works': [blockedLockers, brokenLift, fromTheFuture],
  'b-bay': [harborService, office, meetings],
}
