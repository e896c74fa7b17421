import { string } from 'valibot'
import { generateAuraloAppDeepLink } from '../../base/app-links'
import { parseReply } from '../../base/parse-reply'
import { isHtmlDocument, request } from '../../base/http'
import { usePhone } from '../../base/phone'
import { settings } from '../../base/settings'
import { isSpecialAgent } from '../special-agent'

export type AppStoreName = 'apple' | 'google'

/** The app store for this device. Undefined for other platforms and for service desk browsers. */
export function storeOfDevice(
  { userAgent }: Pick<Navigator, 'userAgent'> = navigator,
  cookie = document.cookie,
): AppStoreName | undefined {
  if (isSpecialAgent(cookie)) return undefined
  if (/iPhone|iPod|iPad/.test(userAgent)) return 'apple'
  return userAgent.includes('Android') && !userAgent.includes('Windows') ? 'google' : undefined
}

/** Whether to suggest the phone app: only in a phone's browser, right after sign-in. */
export const shouldShowAppPrompt = () =>
  settings.firstPageAfterAuth && !usePhone().isMobileApp && storeOfDevice() !== undefined

/** Fetches a deep link that opens the phone app already signed in. Resolves to undefined if the request fails. */
export async function fetchAppLink(): Promise<string | undefined> {
  try {
    const code = parseReply(string(), await request('host', 'GET', '/getAuthLink'))
    if (isHtmlDocument(code)) throw new Error('The response is a page, not a sign-in code')
    return generateAuraloAppDeepLink(`/authenticate/${encodeURIComponent(code)}/`)
  } catch {
    return undefined
  }
}
