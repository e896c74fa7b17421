/*
 * Checks how polling, chosen levels and shade commands behave while time passes and the user
 * changes zones. Each test gets fake timers, a fresh store and an effect scope that plays the part
 * of a page; composables run inside it, so stopping it disposes of their watchers and timers.
 * Tests change zones by replacing the status in the store, and the fake server supplies the
 * replies.
 */
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { fakeServer } from '../../base/fake-server'
import type { StatusResponse } from '../../data/status/status-reply'
import { selectLevel, selectScene } from './light-requests'
import { useLightSwitch } from './light-switch-store'
import { useLightsPoll, useCurrentLevel } from './use-lights'
import { useShades } from './shades/use-shades'

/**
 * Gives "100 %", "50 %" and "off", as the id 0 is falsy.
 */
const levels = [100, 50, 0].map(id => ({ id, name: id ? `${id} %` : 'off' }))
/**
 * The zone for lights is the `light` entry of the other modes, not the air zone's own id. The cast
 * is needed because only part of a status is given.
 */
const enterZone = (light: string) =>
  useLightSwitch().replace({
    mode: 'air',
    location: { zone_id: 'air', other_mode_zones: { light } },
    brightness: { type: 'dim', levels: levels.map(({ id, name }) => ({ id: String(id), name })) },
  } as unknown as StatusResponse)
const report = (light: number, shade = 0) => ({
  currentLightLevel: light,
  currentShadeLevel: shade,
  currentShadeTilt: shade,
})
/**
 * Also lets settled promises run their callbacks, so `wait(0)` is enough to process a reply.
 */
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

let page = effectScope()
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  page = effectScope()
})
afterEach(() => {
  page.stop()
  // A timer that outlives the page fails the test, so the composables must clear theirs when the
  // scope stops.
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

test('ignores a stale response for the zone that the user has left', async () => {
  const { requests, deferReply } = fakeServer({ 'GET /v1/lights/b': report(50) })
  const respond = deferReply('GET /v1/lights/a')
  enterZone('a')
  page.run(useLightsPoll)
  enterZone('b')
  await wait(0)
  // Zone a answers after zone b has reported 50, so its 100 must be dropped.
  respond(report(100))
  await wait(0)
  expect(useLightSwitch().currentState.currentLightLevel).toBe(50)
  await wait(4)
  // Zone b is asked on entry and then after 2 and 4 seconds, which makes three requests.
  expect(requests).toEqual(['GET /v1/lights/a', ...Array<string>(3).fill('GET /v1/lights/b')])
})

test('highlights the chosen level for 20 seconds, unless a scene is selected or the request fails', async () => {
  const post = 'POST /v1/lights/a'
  const server = fakeServer({ [`${post}/set_light_level`]: {}, [`${post}/set_scene`]: {} })
  enterZone('a')
  // With 0 reported, `lit()` returns 0 as soon as the chosen level stops overriding it.
  useLightSwitch().updateCurrentState(report(0))
  const { currentLevel } = page.run(useCurrentLevel)!
  const lit = () => currentLevel.value?.id

  selectLevel(levels[0]!)
  expect(lit()).toBe(100)
  await wait(19)
  expect(lit()).toBe(100)
  await wait(1)
  expect(lit()).toBe(0)

  selectLevel(levels[1]!)
  await wait(1)
  selectScene({ id: 1, name: 'Night' })
  await wait(1)
  expect(lit()).toBe(0)

  server.replies[`${post}/set_light_level`] = 500
  selectLevel(levels[1]!)
  await wait(0)
  expect(lit()).toBe(0)
})

test('commands sent in the previous zone do not affect the pending state in the new zone', async () => {
  // Light and shade requests of one zone share a promise, so resolver 0 answers both for zone a
  // and resolver 1 both for zone b.
  const resolvers: ((reply: object) => void)[] = []
  const server = fakeServer({})
  const { isPending } = page.run(useCurrentLevel)!
  const shades = page.run(useShades)!
  const pending = () => [isPending.value, shades.isPending.value]
  for (const zone of ['a', 'b']) {
    const response = new Promise(resolve => resolvers.push(resolve))
    for (const action of ['set_light_level', 'send_shade_command'])
      server.replies[`POST /v1/lights/${zone}/${action}`] = response
    enterZone(zone)
    await wait(0)
    expect(pending()).toEqual([false, false])
    selectLevel(levels[0]!)
    void shades.press('SHORT_UP')
  }
  resolvers[0]!({})
  await wait(0)
  expect(pending()).toEqual([true, true])
  resolvers[1]!({})
  await wait(0)
  expect(pending()).toEqual([false, false])
})

test('a long shade command is pending until the shade reaches its end or has not moved for a minute', async () => {
  fakeServer({ 'POST /v1/lights/a/send_shade_command': {} })
  enterZone('a')
  const { press, isPending } = page.run(useShades)!
  const reportShade = (shade: number) => useLightSwitch().updateCurrentState(report(0, shade))

  reportShade(40)
  await press('LONG_DOWN')
  await wait(50)
  reportShade(50)
  await wait(50)
  // 100 seconds have passed since the command, but only 50 since the shade moved from 40 to 50.
  expect(isPending.value).toBe(true)
  reportShade(100)
  await wait(0)
  expect(isPending.value).toBe(false)

  await press('LONG_UP')
  await wait(59)
  expect(isPending.value).toBe(true)
  await wait(1)
  expect(isPending.value).toBe(false)

  await press('SHORT_UP')
  expect(isPending.value).toBe(false)
})
