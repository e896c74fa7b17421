import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { effectScope } from 'vue'
import { fakeServer } from '../../base/fake-server'
import type { StatusResponse } from '../../data/status/status-reply'
import { selectLevel, selectScene } from './light-requests'
import { useLightSwitch } from './light-switch-store'
import { useLightsPoll, useCurrentLevel } from './use-lights'
import { useShades } from './shades/use-shades'

const levels = [100, 50, 0].map(id => ({ id, name: id ? `${id} %` : 'off' }))
const sit = (light: string) =>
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
const wait = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

let page = effectScope()
beforeEach(() => {
  vi.useFakeTimers()
  setActivePinia(createPinia())
  page = effectScope()
})
afterEach(() => {
  page.stop()
  expect(vi.getTimerCount()).toBe(0)
  vi.useRealTimers()
})

test('a late answer from the zone that the user has left changes nothing', async () => {
  const { asked, answerLate } = fakeServer({ 'GET /v1/lights/b': report(50) })
  const answer = answerLate('GET /v1/lights/a')
  sit('a')
  page.run(useLightsPoll)
  sit('b')
  await wait(0)
  answer(report(100))
  await wait(0)
  expect(useLightSwitch().currentState.currentLightLevel).toBe(50)
  await wait(4)
  expect(asked).toEqual(['GET /v1/lights/a', ...Array<string>(3).fill('GET /v1/lights/b')])
})

test('what was chosen stays lit until the lights had time to follow, or a scene sets them anew', async () => {
  const post = 'POST /v1/lights/a'
  const server = fakeServer({ [`${post}/set_light_level`]: {}, [`${post}/set_scene`]: {} })
  sit('a')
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

test('commands for the zone that the user has left are none of the new one', async () => {
  const answers: ((reply: object) => void)[] = []
  const server = fakeServer({})
  const { isPending } = page.run(useCurrentLevel)!
  const shades = page.run(useShades)!
  const pending = () => [isPending.value, shades.isPending.value]
  for (const zone of ['a', 'b']) {
    const answer = new Promise(resolve => answers.push(resolve))
    for (const action of ['set_light_level', 'send_shade_command'])
      server.replies[`POST /v1/lights/${zone}/${action}`] = answer
    sit(zone)
    await wait(0)
    expect(pending()).toEqual([false, false])
    selectLevel(levels[0]!)
    void shades.press('SHORT_UP')
  }
  answers[0]!({})
  await wait(0)
  expect(pending()).toEqual([true, true])
  answers[1]!({})
  await wait(0)
  expect(pending()).toEqual([false, false])
})

test('a shade is under way until it is at its end or has long stood still', async () => {
  fakeServer({ 'POST /v1/lights/a/send_shade_command': {} })
  sit('a')
  const { press, isPending } = page.run(useShades)!
  const see = (shade: number) => useLightSwitch().updateCurrentState(report(0, shade))

  see(40)
  await press('LONG_DOWN')
  await wait(50)
  see(50)
  await wait(50)
  expect(isPending.value).toBe(true)
  see(100)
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
