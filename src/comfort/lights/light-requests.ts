import { trackEvent, type Properties } from '../../base/analytics'
import { emit } from '../../base/events'
import { request } from '../../base/http'
import type { Lighting } from '../../base/records/comfort'
import { t } from '../../base/translator'
import { hideToasts } from '../../kit/toasts/hide-toasts'
import type { LightLevel } from './light-levels'
import { useLightSwitch } from './light-switch-store'
import { texts } from './texts'

/** Resolves to whether the building accepted the request, after the success or error toast has been triggered. */
type Accepted = Promise<boolean>

declare module '../../base/events' {
  interface Events {
    'lightRequest.made': { accepted: Accepted; lightLevel: LightLevel }
    'sceneRequest.made': { accepted: Accepted }
  }
}

export type ShadeCommand = `${'LONG' | 'SHORT'}_${'UP' | 'DOWN'}`

/** In minutes. How long the lights keep the requested state. */
const DURATION = 60
/** In ms. After this time the request fails and the user can try again. */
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

/** Posts to the light zone that is currently displayed. */
function post(action: string, body: object) {
  const zoneId = encodeURIComponent(useLightSwitch().lightLocationId)
  return request('json', 'POST', `/v1/lights/${zoneId}/${action}`, { body, timeout: TIMEOUT })
}

async function send(kind: keyof typeof kinds, body: object, properties: Properties): Accepted {
  const { action, eventName, toasts, received } = kinds[kind]
  hideToasts([toasts.failed])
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
  // Refreshes the status, whose activity list shows who changed the lights last.
  void accepted.then(done => done && emit('statusAPIPoller.checkStatus'))
}

export function selectScene({ id, name }: Lighting['scenes'][number]) {
  const accepted = send('scene', { duration: DURATION, state_id: id }, { 'Level ID': id, 'Level Name': name })
  emit('sceneRequest.made', { accepted })
}

/** To stop a long command, sends the short command in the same direction. Analytics gets the original command. */
export function moveShade(command: ShadeCommand, stop: boolean): Accepted {
  return send('shade', { command: stop ? command.replace('LONG', 'SHORT') : command }, { command })
}

/** Makes the lights in the user's zone blink. Errors are ignored: the user sees whether the lights react. */
export function testLights(): Promise<unknown> {
  trackEvent('Light Test Request')
  return post('test', {}).catch(() => {})
}
