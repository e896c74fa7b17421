import { defineStore } from 'pinia'
import { custom, fallback, looseObject, string } from 'valibot'
import { computed, shallowRef } from 'vue'
import { parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import type { CalendarAccess } from '../../base/records/bookings'
import type { Id } from '../../base/records/common'

export type PermissionStatus = CalendarAccess['permission_status']

const text = fallback(string(), '')
const calendarAccess = looseObject({
  // A status that this app does not know is passed on; callers then neither prompt nor book.
  permission_status: custom<PermissionStatus>(status => typeof status === 'string'),
  client_id: text,
  tenant_id: text,
  scope: text,
  info_message: text,
  redirect_uri: text,
})

/** @param idName the key in the OAuth `state` parameter that identifies what the access is granted for */
function createDelegation(path: string, idName: 'zoneId' | 'providerId') {
  const access = shallowRef<CalendarAccess>(parseReply(calendarAccess, { permission_status: 'permission_required' }))
  const beginRequest = createRequestGuard()

  async function updateCalendarPermission(id: Id | undefined): Promise<PermissionStatus | undefined> {
    if (!id) return undefined
    const isNewest = beginRequest()
    const reply = await request('json', 'GET', `/calendar/${path}/${encodeURIComponent(id)}`)
    const response = parseReply(calendarAccess, reply)
    if (isNewest()) access.value = response
    return response.permission_status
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

/** Whether the server may book rooms in the user's own calendar. Fetched per room zone. */
export const useCalendar = defineStore('calendar', () => createDelegation('delegate_token', 'zoneId'))

/** Whether the server may read the user's meetings. Fetched per provider of the meetings card. */
export const useCardPermissions = defineStore('cardPermissions', () =>
  createDelegation('mymeetings_delegate_token', 'providerId'),
)

export type CalendarDelegation = ReturnType<typeof useCalendar> | ReturnType<typeof useCardPermissions>
