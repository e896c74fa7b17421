// @vitest-environment node
import { afterAll, beforeEach, expect, test } from 'vitest'
import { createDemoServer } from '../server'
import { as, ask, JSON_BODY } from '../test-client'

const { url, control, close } = await createDemoServer()
afterAll(close)
beforeEach(() => {
  control.reset({ now: '2026-12-21T09:00:00Z' })
  control.freeze(true)
})

async function send(path: string, body?: unknown) {
  const headers = { ...as(control.session('ada')), ...JSON_BODY }
  const sent = body ? { method: 'POST', headers, body: JSON.stringify(body) } : { headers }
  const { status, text } = await ask(url, path, sent)
  return { status, body: JSON.parse(text) as Record<string, unknown> }
}
const see = async (zone = 'zl-hq-3-1') => (await send(`/v1/lights/${zone}`)).body

test('lights follow a moment later, and everybody sees who changed them', async () => {
  expect((await send('/v1/lights/zl-hq-3-1/set_light_level', { duration: 60, state_id: 30 })).status).toBe(200)
  expect((await see()).currentLightLevel).toBe(75)
  control.advance(1000)
  expect((await see()).currentLightLevel).toBe(30)
  await send('/v1/lights/zl-hq-3-2/set_light_level', { duration: 60, state_id: '3' })
  await send('/v1/lights/zl-hq-3-1/set_scene', { duration: 60, state_id: 3 })
  control.advance(1000)
  expect([(await see()).currentLightLevel, (await see('zl-hq-3-2')).currentLightLevel]).toEqual([10, 100])
  const { body } = await send('/building/_current/')
  expect((body.recent_complaints as unknown[]).slice(0, 2)).toEqual([
    { created_at: 1797843601000, first_name: 'Ada', name: 'Ada Moss', level_name: 'Evening', duration: 60 },
    { created_at: 1797843600000, first_name: 'Ada', name: 'Ada Moss', level_name: 'low', duration: 60 },
  ])
})

test('a shade runs until its end or a short press', async () => {
  const press = (command: string) => send('/v1/lights/zl-hq-3-1/send_shade_command', { command })
  await press('LONG_DOWN')
  control.advance(2000)
  expect(await see()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 70 })
  await press('SHORT_DOWN')
  control.advance(2000)
  expect(await see()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 70 })
  await press('SHORT_UP')
  expect(await see()).toMatchObject({ currentShadeLevel: 60, currentShadeTilt: 45 })
  await press('LONG_UP')
  control.advance(60_000)
  expect(await see()).toMatchObject({ currentShadeLevel: 0, currentShadeTilt: 0 })
})

test.each([
  ['zl-hq-3-1/test', {}, 200],
  ['zl-hq-3-1/set_light_level', { duration: 60, state_id: 55 }, 400],
  ['zl-hq-3-1/send_shade_command', { command: 'UP' }, 400],
  ['zl-hq-3-4/test', {}, 400],
  ['zl-hq-3-6/set_scene', { duration: 60, state_id: 1 }, 409],
  ['zl-hq-3-7/set_scene', { duration: 60, state_id: 1 }, 404],
  ['zl-hq-3-8/set_scene', { duration: 60, state_id: 1 }, 500],
  ['za-hq-3-1/test', {}, 404],
])('%s with %j answers %i', async (path, body, status) => {
  expect((await send(`/v1/lights/${path}`, body)).status).toBe(status)
})
