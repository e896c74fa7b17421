/*
 * Registers the HTTP routes through which users vote on the temperature of an air zone, cancel
 * requests and read preferences or temperatures. A handler first resolves its place with the
 * session user, then works on the air state obtained from the world. Voting and cancelling reply
 * with a status computed after the change. The returned object lets other code cast votes without
 * a request.
 */
import type { FastifyInstance } from 'fastify'
import type { VoteKind } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import { throwHttpError } from '../middleware/error-response'
import { findBuilding, findFloor, findZone } from '../places/buildings'
import { statusOf } from '../places/status'
import { accounts } from '../seed/accounts'
import { zones } from '../seed/locations'
import type { World } from '../world'
import { createAir } from './air'
import { abilitiesOf, FAILING_ZONE } from './air-zones'
import { earlierVotes } from './earlier-votes'
import { toTempPrefs } from './preferences'

interface OfZone {
  Params: { short: string; zoneKey: string }
}

const isVote = (kind: string): kind is VoteKind => ['toocold', 'none', 'toohot'].includes(kind)

/** Routes for temperature votes, preferences and zone temperatures. */
export function comfort(app: FastifyInstance, world: World) {
  const air = () => world.of(createAir)

  app.post<OfZone & { Params: { kind: string }; Querystring: { coord_x?: string; coord_y?: string } }>(
    '/building/:short/complain/:zoneKey/:kind',
    ({ session: { user }, params, query: { coord_x, coord_y } }) => {
      const { zone, mode } = findZone(user, params)
      // The checks run in this order, so an unknown kind in the failing zone gives 404, not 500.
      if (mode !== 'air' || !isVote(params.kind)) throwHttpError(404, 'nothing to vote on')
      if (zone.zoneID === FAILING_ZONE) throwHttpError(500, 'this zone always fails')
      if (abilitiesOf(zone.zoneID).disabled) throwHttpError(409, 'requests are switched off here')
      // The lockout is read before the vote is cast, so the reply reflects the user's state before
      // this request. A locked-out user gets a normal reply whose status is replaced, not an HTTP
      // error.
      const isTooSoon = air().isLockedOut(user.whoami.name)
      if (!isTooSoon) air().vote(zone.zoneID, params.kind, user.whoami.name)
      // Both coordinates are needed, otherwise the user's own position counts. They are still
      // strings in this test, so "0" is accepted as a coordinate.
      const at = coord_x && coord_y ? { x: Number(coord_x), y: Number(coord_y) } : user.at
      const status = statusOf(world, { ...user, zoneId: zone.zoneID, at })
      return isTooSoon ? { ...status, status: ['lockedout'] } : status
    },
  )

  app.post<OfZone>('/building/:short/cancel/:zoneKey', ({ session: { user }, params }) => {
    const { zoneID: zoneId } = findZone(user, params).zone
    air().cancel(zoneId)
    return statusOf(world, { ...user, zoneId })
  })

  app.get<OfZone>('/building/:short/temp_prefs/:zoneKey', ({ session: { user }, params }) => {
    const { zone, building, mode } = findZone(user, params)
    if (mode !== 'air') throwHttpError(404, 'not an air zone')
    const now = world.clock.now()
    const votes = [...air().votesIn(zone.zoneID), ...earlierVotes(zone.zoneID, now, world.seed)]
    return toTempPrefs(findBuilding(world, user, building.id), zone.zoneID, votes, user.whoami.name, now)
  })

  app.get<{ Params: { short: string; floor: string } }>(
    '/building/:short/floor/:floor/temperatures',
    ({ session: { user }, params }) => {
      // A floor without air zones yields an empty object.
      const { air: airZones = [] } = findFloor(user, params).locations
      return Object.fromEntries(airZones.map(({ zoneID }) => [zoneID, air().temperature(zoneID)]))
    },
  )

  return {
    /** Casts a vote as another user. `by` is an account name or any full name. */
    vote(zoneId: Id, kind: VoteKind, by = 'Dana Fink'): void {
      // Callers are code, not HTTP clients, hence a plain error. Neither the lockout nor the
      // disabled flag is checked here.
      if (zones.get(zoneId)?.mode !== 'air') throw new Error(`Unknown air zone: ${zoneId}`)
      air().vote(zoneId, kind, accounts.find(({ name }) => name === by)?.fullName ?? by)
    },
  }
}
