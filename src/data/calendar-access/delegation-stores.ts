import { defineStore } from 'pinia'
import { fallback, looseObject, picklist, string } from 'valibot'
import { computed, shallowRef } from 'vue'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { CalendarAccess } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'

export type PermissionStatus = CalendarAccess['permission_status']

const text = fallback(string(), '')
const calendarAccess = looseObject({
  permission_status: picklist(['permission_required', 'permission_not_required', 'permission_granted']),
  client_id: text,
  tenant_id: text,
  scope: text,
  info_message: text,
  redirect_uri: text,
})

/** @param idName how the identity platform hears for what the user gave access */
function createDelegation(path: string, idName: 'zoneId' | 'providerId') {
  const access = shallowRef(parseReply<CalendarAccess>(calendarAccess, { permission_status: 'permission_required' }))
  const beginRequest = createRequestGuard()

  async function updateCalendarPermission(id: Id | undefined): Promise<PermissionStatus | undefined> {
    if (!id) return undefined
    const isNewest = beginRequest()
    const reply = await request('json', 'GET', `/calendar/${path}/${encodeURIComponent(id)}`)
    const answer = parseReply<CalendarAccess>(calendarAccess, reply)
    if (isNewest()) access.value = answer
    return answer.permission_status
  }

  return {
    idName,
    access,
    calendarPermission: computed(() => access.value.permission_status),
    clientId: computed(() => access.value.client_id),
    tenantId: computed(() => access.value.tenant_id),
    infoMessage: computed(() => access.value.info_message),
    updateCalendarPermission,
  }
}

/** Whether the server may book a room in the user's own calendar; asked by room zone. */
export const useCalendar = defineStore('calendar', () => createDelegation('delegate_token', 'zoneId'))

/** Whether it may read their meetings; asked by the provider of the home page's card. */
export const useCardPermissions = defineStore('cardPermissions', () =>
  createDelegation('mymeetings_delegate_token', 'providerId'),
)

export type CalendarDelegation = ReturnType<typeof useCalendar> | ReturnType<typeof useCardPermissions>
