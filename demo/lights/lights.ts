/*
 * Serves the lights and shades of a zone over HTTP: reading their state, choosing a level or
 * scene, moving shades and a test call. Every route resolves the zone through `find`, either
 * directly or by way of `command`, so visibility is settled before a request body is looked at.
 * Accepted changes go to the switches held by `world`, and the state route reads from the same
 * place.
 */
import type { FastifyInstance } from 'fastify'
import type { Lighting } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { maySee } from '../places/buildings'
import { zones } from '../seed/locations'
import type { User } from '../session/users'
import type { World } from '../world'
import { brightnessOfLevel, brightnessOfScene, createLightSwitches } from './light-switches'
import { FAILING_ZONE, lightingOf } from './light-zones'

interface OfZone {
  Params: { zoneId: Id }
}

const SHADE_COMMAND = /^(LONG|SHORT)_(UP|DOWN)$/

/** Routes for lights and shades. */
export function lights(app: FastifyInstance, world: World) {
  // Looked up at each use, not once at registration, so handlers work with what the world holds at
  // that moment.
  const switches = () => world.of(createLightSwitches)

  // A zone without lights and one in a building the user may not see get the same 404, so the
  // response does not tell them apart. The `!` relies on every zone that has lighting also being
  // in `zones`.
  function find(user: User, zoneId: Id): Lighting {
    const lighting = lightingOf(zoneId)
    if (!lighting || !maySee(user, zones.get(zoneId)!.building.id)) throwHttpError(404, 'no lights here')
    return lighting
  }

  // `find` runs first, so a user who may not see the failing zone gets 404 instead of 500. Reading
  // the state does not pass through here and still works for that zone.
  function command(user: User, zoneId: Id): Lighting {
    const lighting = find(user, zoneId)
    if (zoneId === FAILING_ZONE) throwHttpError(500, 'these lights always fail')
    return lighting
  }

  app.get<OfZone>('/v1/lights/:zoneId', ({ session: { user }, params: { zoneId } }) => {
    find(user, zoneId)
    return switches().stateOf(zoneId)
  })

  // `kind` picks both the route's path and the list in `Lighting` that is searched; `brightness`
  // turns the chosen id into the light value to store.
  const change = (kind: 'levels' | 'scenes', brightness: (lighting: Lighting, id: number) => number) =>
    app.post<OfZone>(
      `/v1/lights/:zoneId/${kind === 'levels' ? 'set_light_level' : 'set_scene'}`,
      ({ session: { user }, params: { zoneId }, body }) => {
        const lighting = command(user, zoneId)
        const { state_id, duration } = fieldsOf(body)
        // `Number` lets the text "2" from a form match the id 2. A missing `state_id` becomes NaN,
        // which equals no id and ends in the 400 below.
        const chosen = lighting[kind].find(({ id }) => id === Number(state_id))
        if (!chosen || typeof duration !== 'number') throwHttpError(400, 'no such level or scene')
        // Only levels are blocked while the switch is disabled; scenes still go through.
        if (kind === 'levels' && lighting.disabled) throwHttpError(409, 'this switch may not be used now')
        const light = brightness(lighting, chosen.id)
        switches().change(zoneId, { light, name: chosen.name, duration, by: user.whoami })
        return {}
      },
    )
  change('levels', brightnessOfLevel)
  change('scenes', (_lighting, id) => brightnessOfScene(id))

  app.post<OfZone>('/v1/lights/:zoneId/send_shade_command', ({ session: { user }, params: { zoneId }, body }) => {
    const lighting = command(user, zoneId)
    // "LONG_DOWN" yields hold "LONG" and direction "DOWN", so the shade moves to 100 with the last
    // argument true. Without a match the empty list leaves `hold` undefined, which gives a 400.
    const [, hold, direction] = SHADE_COMMAND.exec(String(fieldsOf(body).command)) ?? []
    if (!hold || !lighting.shades_enabled) throwHttpError(400, 'no such command')
    switches().moveShade(zoneId, direction === 'UP' ? 0 : 100, hold === 'LONG')
    return {}
  })

  app.post<OfZone>('/v1/lights/:zoneId/test', ({ session: { user }, params: { zoneId } }) => {
    if (!command(user, zoneId).test_enabled) throwHttpError(400, 'nothing to test')
    return {}
  })
}
