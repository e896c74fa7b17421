import { looseObject, number, string } from 'valibot'
import { parseReply } from '../../base/parse-reply'
import type { CalendarAccess } from '../../base/records/bookings'
import { settings } from '../../base/settings'

/** The OAuth tokens that the building server needs to access the user's calendar. */
export interface DelegateToken {
  access_token: string
  refresh_token: string
  access_token_expires_at: string
}

type Application = Pick<CalendarAccess, 'client_id' | 'tenant_id' | 'scope'>

export const platformAddress = ({ tenant_id }: Pick<Application, 'tenant_id'>, endpoint: 'authorize' | 'token') =>
  `${settings.identityPlatform}/${encodeURIComponent(tenant_id)}/oauth2/v2.0/${endpoint}`

/**
 * The latest refresh token by client id. Kept in memory only: the tokens give access to the user's calendar, and the
 * next user of this browser must not find them.
 */
const refreshTokens = new Map<string, string>()

const tokens = looseObject({ access_token: string(), refresh_token: string(), expires_in: number() })

async function requestToken(application: Application, grant: Record<string, string>): Promise<DelegateToken> {
  const { client_id, scope } = application
  const body = new URLSearchParams({ client_id, scope, ...grant })
  const reply = await fetch(platformAddress(application, 'token'), { method: 'POST', body })
  if (!reply.ok) throw new Error(`the identity platform responded with ${reply.status}`)
  const response = parseReply(tokens, await reply.json())
  const { access_token, refresh_token, expires_in } = response
  refreshTokens.set(client_id, refresh_token)
  const access_token_expires_at = new Date(Date.now() + expires_in * 1000).toISOString()
  return { access_token, refresh_token, access_token_expires_at }
}

/** Gets a new token without prompting. Rejects if the user has not signed in to the platform since the page loaded. */
export async function refreshAccessToken(application: Application): Promise<DelegateToken> {
  const refresh_token = refreshTokens.get(application.client_id)
  if (!refresh_token) throw new Error('nobody has signed in at the identity platform')
  return requestToken(application, { grant_type: 'refresh_token', refresh_token })
}

/** The OAuth redirect URI. The popup is closed as soon as it gets there. */
const redirectUri = () => `${location.origin}/app/rooms/book`

const toBase64Url = (bytes: Uint8Array) =>
  btoa(String.fromCharCode(...bytes))
    .replaceAll('+', '-')
    .replaceAll('/', '_')
    .replace(/=+$/, '')
const randomText = () => toBase64Url(crypto.getRandomValues(new Uint8Array(32)))

/**
 * Signs the user in through a popup, using the authorization code flow with PKCE. Resolves to undefined if the user
 * closes the popup or declines.
 */
export async function signIn(application: Application, email: string): Promise<DelegateToken | undefined> {
  // Opened before any await, because browsers allow popups only directly after a click.
  const popup = window.open('', 'identity-platform', 'popup,width=480,height=640')
  if (!popup) throw new Error('the browser blocked the popup')
  try {
    const [state, verifier] = [randomText(), randomText()]
    const digest = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier))
    const query = new URLSearchParams({
      client_id: application.client_id,
      scope: application.scope,
      redirect_uri: redirectUri(),
      response_type: 'code',
      response_mode: 'query',
      state,
      login_hint: email,
      code_challenge: toBase64Url(new Uint8Array(digest)),
      code_challenge_method: 'S256',
    })
    popup.location.href = `${platformAddress(application, 'authorize')}?${query}`
    const response = await waitForRedirect(popup)
    if (!response || response.get('error') === 'access_denied') return undefined
    const code = response.get('code')
    if (!code || response.get('state') !== state) throw new Error(response.get('error') ?? 'not our sign-in')
    const grant = { grant_type: 'authorization_code', code, code_verifier: verifier, redirect_uri: redirectUri() }
    return await requestToken(application, grant)
  } finally {
    popup.close()
  }
}

/** Polls the popup until it reaches the redirect URI, and returns the query parameters; undefined if it is closed. */
async function waitForRedirect(popup: Window): Promise<URLSearchParams | undefined> {
  while (!popup.closed) {
    try {
      const { origin, pathname, search } = popup.location
      if (origin + pathname === redirectUri()) return new URLSearchParams(search)
    } catch {
      // Reading the location throws while the popup shows a cross-origin page.
    }
    await new Promise(resolve => setTimeout(resolve, 50))
  }
  return undefined
}
