import { request } from '../../base/http'
import type { WhoamiReply } from '../../base/records/session'
import { FtoC } from '../../base/utils/number-utils'
import { useAlgolia } from './algolia-store'
import { useUserInfo } from './user-info-store'

/** Fills the user and search credential stores from a whoami response. */
export function replaceUserInfo(reply: WhoamiReply) {
  useUserInfo().replace(reply)
  useAlgolia().replace(reply)
}

/** Updates the store immediately, then saves the properties on the server for the user's other devices. */
export function setProperties(properties: Record<string, boolean>): Promise<unknown> {
  useUserInfo().updateProperty(properties)
  return request('host', 'POST', '/user_properties/', { body: properties, json: true })
}

/** A temperature in °F as text in the user's unit; empty when there is none. Some servers send it as text. */
export function formatTemp(temperature: number | string | null | undefined): string {
  const text = String(temperature ?? '').trim()
  const fahrenheit = Number(text)
  if (!text || Number.isNaN(fahrenheit)) return ''
  const { convertToCelsius } = useUserInfo()
  return `${Math.round(convertToCelsius ? FtoC(fahrenheit) : fahrenheit)}°`
}
