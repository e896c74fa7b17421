import { trackEvent, type Properties } from '../../base/analytics'
import { emit } from '../../base/events'
import { request } from '../../base/http'
import type { Lighting } from '../../base/records/comfort'
import { t } from '../../base/translator'
import { ACTIONS } from '../../kit/toasts/toast-service'
import type { LightLevel } from './light-levels'
import { useLightSwitch } from './light-switch-store'
import { texts } from './texts'

/** Settles once the user has been told how the request went: whether the building took it. */
type Accepted = Promise<boolean>

declare module '../../base/events' {
  interface Events {
    'lightRequest.made': { accepted: Accepted; lightLevel: LightLevel }
    'sceneRequest.made': { accepted: Accepted }
  }
}

export type ShadeCommand = `${'LONG' | 'SHORT'}_${'UP' | 'DOWN'}`

/** Minutes that lights stay as asked. */
const DURATION = 60
/** So long, in ms, the building may take; then the user may try again. */
const TIMEOUT = 30_000

const kinds = {
  light: {
    action: 'set_light_level',
    eventName: 'Lighting Request',
    toasts: { done: 'lightingRequestSuccess', failed: 'lightingRequestError' },
    received: texts.lightReceived,
  },
  scene: {
    action: 'set_scene',
    eventName: 'Scene Request',
    toasts: { done: 'sceneRequestSuccess', failed: 'sceneRequestFail' },
    received: texts.lightReceived,
  },
  shade: {
    action: 'send_shade_command',
    eventName: 'Shade Request',
    toasts: { done: 'shadeRequestSuccess', failed: 'shadeRequestFail' },
    received: texts.shadeReceived,
  },
} as const

/** Always for the zone whose lights are on screen. */
function post(action: string, body: object) {
  const zoneId = encodeURIComponent(useLightSwitch().lightLocationId)
  return request('json', 'POST', `/v1/lights/${zoneId}/${action}`, { body, timeout: TIMEOUT })
}

async function send(kind: keyof typeof kinds, body: object, properties: Properties): Accepted {
  const { action, eventName, toasts, received } = kinds[kind]
  // Who tries again need not read on of the last time.
  emit('toast.hideToast', { id: toasts.failed, result: { action: ACTIONS.TIMEOUT } })
  const accepted = await post(action, body).then(
    () => true,
    () => false,
  )
  trackEvent(eventName, properties)
  if (accepted) {
    emit('userRequest.made', { requestType: kind })
    emit('toast.showToast', { id: toasts.done, title: t(received), icon: { name: 'confirm' }, duration: 4000 })
  } else {
    emit('toast.showToast', {
      id: toasts.failed,
      title: t(texts.failToastTitle),
      description: t(texts.failToastDescription),
      icon: { name: 'alert' },
      style: 'error',
      ephemeral: false,
    })
  }
  return accepted
}

export function selectLevel(lightLevel: LightLevel) {
  const { id, name } = lightLevel
  const properties = { 'Level ID': id, 'Level Name': name, 'Switch Type': useLightSwitch().config.type }
  const accepted = send('light', { duration: DURATION, state_id: id }, properties)
  emit('lightRequest.made', { accepted, lightLevel })
  // It knows who changed the lights last.
  void accepted.then(done => done && emit('statusAPIPoller.checkStatus'))
}

export function selectScene({ id, name }: Lighting['scenes'][number]) {
  const accepted = send('scene', { duration: DURATION, state_id: id }, { 'Level ID': id, 'Level Name': name })
  emit('sceneRequest.made', { accepted })
}

/** A short command in the same direction stops a long one. Analytics hears what the button is for. */
export function moveShade(command: ShadeCommand, stop: boolean): Accepted {
  return send('shade', { command: stop ? command.replace('LONG', 'SHORT') : command }, { command })
}

/** Makes the lights around the user blink. Whether they do is for the user to see. */
export function testLights(): Promise<unknown> {
  trackEvent('Light Test Request')
  return post('test', {}).catch(() => {})
}
