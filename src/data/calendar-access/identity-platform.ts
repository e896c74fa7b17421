import { looseObject, number, string } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import type { CalendarAccess } from '../../base/records/bookings'
import { settings } from '../../base/settings'

/** What the building's server needs to act in the user's calendar. */
export interface DelegateToken {
  access_token: string
  refresh_token: string
  access_token_expires_at: string
}

type Application = Pick<CalendarAccess, 'client_id' | 'tenant_id' | 'scope'>

export const platformAddress = ({ tenant_id }: Pick<Application, 'tenant_id'>, endpoint: 'authorize' | 'token') =>
  `${settings.identityPlatform}/${encodeURIComponent(tenant_id)}/oauth2/v2.0/${endpoint}`

/**
 * The newest token of each application. They are secrets that open the user's calendar, so they end with the page, and
 * whoever signs in next on this browser finds none.
 */
const refreshTokens = new Map<string, string>()

const tokens = looseObject({ access_token: string(), refresh_token: string(), expires_in: number() })

async function askForToken(application: Application, grant: Record<string, string>): Promise<DelegateToken> {
  const { client_id, scope } = application
  const body = new URLSearchParams({ client_id, scope, ...grant })
  const reply = await fetch(platformAddress(application, 'token'), { method: 'POST', body })
  if (!reply.ok) throw new Error(`the identity platform answered ${reply.status}`)
  const answer = parseReply<{ access_token: string; refresh_token: string; expires_in: number }>(
    tokens,
    await reply.json(),
  )
  const { access_token, refresh_token, expires_in } = answer
  refreshTokens.set(client_id, refresh_token)
  const access_token_expires_at = new Date(Date.now() + expires_in * 1000).toISOString()
  return { access_token, refresh_token, access_token_expires_at }
}

/** Without asking the user; fails when they did not sign in there since the page was opened. */
export async function renewToken(application: Application): Promise<DelegateToken> {
  const refresh_token = refreshTokens.get(application.client_id)
  if (!refresh_token) throw new Error('nobody has signed in at the identity platform')
  return askForToken(application, { grant_type: 'refresh_token', refresh_token })
}

/** The platform leads back here, to a page that nobody gets to see. */
const returnAddress = () => `${location.origin}/app/rooms/book`

const toBase64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '')
const randomText = () => toBase64Url(crypto.getRandomValues(new Uint8Array(32)))

/** Lets the user sign in, in a window of its own. */
export async function signIn(application: Application, email: string): Promise<DelegateToken> {
  // At once: browsers open windows only right after a click.
  const popup = window.open('', 'identity-platform', 'popup,width=480,height=640')
  if (!popup) throw new Error('the browser opened no window')
  try {
    const [state, verifier] = [randomText(), randomText()]
    const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
    const query = new URLSearchParams({
      client_id: application.client_id,
      scope: application.scope,
      redirect_uri: returnAddress(),
      response_type: 'code',
      response_mode: 'query',
      state,
      login_hint: email,
      code_challenge: toBase64Url(new Uint8Array(digest)),
      code_challenge_method: 'S256',
    })
    popup.location.href = `${platformAddress(application, 'authorize')}?${query}`
    const answer = await waitForReturn(popup)
    const code = answer.get('code')
    if (!code || answer.get('state') !== state) throw new Error(answer.get('error') ?? 'not our sign-in')
    const grant = { grant_type: 'authorization_code', code, code_verifier: verifier, redirect_uri: returnAddress() }
    return await askForToken(application, grant)
  } finally {
    popup.close()
  }
}

/** What the platform says as it leads the window back to our address. */
async function waitForReturn(popup: Window): Promise<URLSearchParams> {
  while (!popup.closed) {
    try {
      const { origin, pathname, search } = popup.location
      if (origin + pathname === returnAddress()) return new URLSearchParams(search)
    } catch {
      // The browser tells nothing of a window that shows somebody else's page.
    }
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  throw new Error('the window was closed')
}
