import { string } from 'valibot'
import { generateAuraloAppDeepLink } from '../../base/app-links'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { usePhone } from '../../base/phone'
import { settings } from '../../base/settings'
import { isSpecialAgent } from '../special-agent'

export type Store = 'apple' | 'google'

/** The shop that has the app for this phone; none for other devices, nor for the browsers of a service desk. */
export function storeOfDevice(
  { userAgent }: Pick<Navigator, 'userAgent'> = navigator,
  cookie = document.cookie,
): Store | undefined {
  if (isSpecialAgent(cookie)) return undefined
  if (/iPhone|iPod|iPad/.test(userAgent)) return 'apple'
  return userAgent.includes('Android') && !userAgent.includes('Windows') ? 'google' : undefined
}

/** Right after the sign-in, on a phone's browser. */
export const invitesToApp = () =>
  settings.firstPageAfterAuth && !usePhone().isMobileApp && storeOfDevice() !== undefined

/** Opens the app with the user signed in; without an answer of the server there is no such link. */
export async function fetchAppLink(): Promise<string | undefined> {
  try {
    const code = parseReply<string>(string(), await request('host', 'GET', '/getAuthLink'))
    return generateAuraloAppDeepLink(`/authenticate/${encodeURIComponent(code)}/`)
  } catch {
    return undefined
  }
}
