/*
 * Drives the light and shade endpoints with a controlled clock, so delays and movements can be
 * checked at exact moments. Commands are sent as one user and the state is read as another, which
 * shows that changes are shared. The last table covers status codes for zones with special
 * abilities.
 */
import { beforeEach, expect, test } from 'vitest'
import type { LightState, StatusReply } from '../../src/base/records/comfort'
import { json, openDemo } from '../test-client'

const { control, send, freezeAt } = await openDemo()
beforeEach(() => freezeAt('2026-12-21T09:00:00Z'))

const getState = async (zone = 'zl-hq-3-1') => (await send<LightState>('bo', `GET /v1/lights/${zone}`)).body
const command = (action: string, body: object) => send('ada', `POST /v1/lights/${action}`, json(body))

test('the light level changes after one second, and other users see who changed it', async () => {
  expect((await command('zl-hq-3-1/set_light_level', { duration: 60, state_id: 30 })).status).toBe(200)
  // The relay has not switched yet, so this is still the initial level.
  expect((await getState()).currentLightLevel).toBe(75)
  control.advance(1000)
  expect((await getState()).currentLightLevel).toBe(30)
  // The id is sent as a string here and as a number above; both must work. Level 3 of this
  // low/medium/high switch means 100 percent, and scene 3 of the other zone means 10.
  await command('zl-hq-3-2/set_light_level', { duration: 60, state_id: '3' })
  await command('zl-hq-3-1/set_scene', { duration: 60, state_id: 3 })
  control.advance(1000)
  expect([(await getState()).currentLightLevel, (await getState('zl-hq-3-2')).currentLightLevel]).toEqual([10, 100])
  control.place('bo', 'zl-hq-3-1')
  const { recent_complaints } = (await send<StatusReply>('bo', 'GET /building/_current/')).body
  // Newest first. The times are those of the commands, one second apart, not the moments when the
  // light changed.
  expect(recent_complaints.slice(0, 2)).toEqual([
    { created_at: 1797843601000, first_name: 'Ada', name: 'Ada Moss', level_name: 'Evening', duration: 60 },
    { created_at: 1797843600000, first_name: 'Ada', name: 'Ada Moss', level_name: 'low', duration: 60 },
  ])
})

test('a long press moves a shade to its end; a short press stops or tilts it', async () => {
  const press = (button: string) => command('zl-hq-3-1/send_shade_command', { command: button })
  // From level 40 and tilt 50, two seconds at 10 percent per second add 20 to each.
  await press('LONG_DOWN')
  control.advance(2000)
  expect(await getState()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 70 })
  // The shade is still moving, so this press only stops it and the tilt stays at 70.
  await press('SHORT_DOWN')
  control.advance(2000)
  expect(await getState()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 70 })
  // Now the shade is at rest, so the press turns the slats by one step: 70 - 25 = 45.
  await press('SHORT_UP')
  expect(await getState()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 45 })
  await press('LONG_UP')
  // Six seconds would be enough from level 60; the rest shows that the movement ends at 0.
  control.advance(60_000)
  expect(await getState()).toMatchObject({ currentShadeLevel: 0, currentShadeTilt: 0 })
})

// The disabled zone zl-hq-3-6 refuses a light level but still accepts a scene. A zone without
// lights and an air zone both give 404.
test.each([
  ['zl-hq-3-1/test', {}, 200],
  ['zl-hq-3-1/set_light_level', { duration: 60, state_id: 55 }, 400],
  ['zl-hq-3-1/send_shade_command', { command: 'UP' }, 400],
  ['zl-hq-3-4/test', {}, 400],
  ['zl-hq-3-6/set_light_level', { duration: 60, state_id: 30 }, 409],
  ['zl-hq-3-6/set_scene', { duration: 60, state_id: 1 }, 200],
  ['zl-hq-3-7/set_scene', { duration: 60, state_id: 1 }, 404],
  ['zl-hq-3-8/set_scene', { duration: 60, state_id: 1 }, 500],
  ['za-hq-3-1/test', {}, 404],
])('%s with %j responds with %i', async (path, body, status) => {
  expect((await command(path, body)).status).toBe(status)
})
