import { request } from '../../base/http'
import { usePhone } from '../../base/phone'
import type { Id } from '../../base/records/common'
import { useUserInfo } from '../user/user-info-store'
import type { CalendarDelegation, PermissionStatus } from './delegation-stores'
import { platformAddress, refreshAccessToken, signIn, type DelegateToken } from './identity-platform'

declare module '../../base/events' {
  interface Events {
    /** Prompts the user to allow access to their calendar. */
    'calendarPermissionModal.show': { confirm: () => void; cancel?: () => void }
  }
}

const sendToken = (body: DelegateToken) => request('json', 'POST', '/calendar/delegate_token', { body })

/** Tries to get access without prompting the user. Never rejects. */
export async function checkForExistingToken(calendar: CalendarDelegation, id: Id): Promise<PermissionStatus> {
  try {
    await sendToken(await refreshAccessToken(calendar.access))
    return (await calendar.updateCalendarPermission(id)) ?? 'permission_required'
  } catch {
    return 'permission_required'
  }
}

/**
 * Starts the authorization flow. Call it directly from a click handler, or the browser blocks the popup. A user who
 * breaks it off gets no error.
 */
export async function contactCalendarProvider(calendar: CalendarDelegation, id: Id): Promise<void> {
  if (usePhone().isMobileApp) await showAuthorizePage(toAuthorizeAddress(calendar, id))
  else {
    const token = await signIn(calendar.access, useUserInfo().email)
    if (!token) return
    await sendToken(token)
  }
  await calendar.updateCalendarPermission(id)
}

/** On the phone the platform redirects to the building server, which reads the zone or provider id from `state`. */
function toAuthorizeAddress({ access, idName }: CalendarDelegation, id: Id): string {
  const email = useUserInfo().email || undefined
  const query = {
    scope: access.scope,
    redirect_uri: access.redirect_uri,
    response_mode: 'query',
    response_type: 'code',
    client_id: access.client_id,
    state: JSON.stringify({ [idName]: id, email }),
    ...(email ? { email } : {}),
  }
  const pairs = Object.entries(query).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
  return `${platformAddress(access, 'authorize')}?${pairs.join('&')}`
}

/** Resolves when the page is closed, either by the user or after the redirect to the building server. */
async function showAuthorizePage(url: string): Promise<void> {
  const phone = usePhone()
  if (await phone.safariView.isAvailable()) {
    try {
      return await phone.safariView.show(url)
    } catch {
      phone.safariView.hide()
    }
  }
  return new Promise(resolve => {
    const browser = phone.openInAppBrowser(url, 'location=yes', {
      loadStart: address => address.includes('calendar/delegate_auth') && browser.close(),
      exit: resolve,
    })
  })
}
