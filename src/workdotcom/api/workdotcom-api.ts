import { looseObject, type GenericSchema } from 'valibot'
import { request } from '../../base/http'
import { listOf, parseReply } from '../../base/parse-reply'
import type { Id, Iso } from '../../base/records/common'
import {
  availabilityRequestSchema,
  employeeSchema,
  planSchema,
  searchResultSchema,
  userInfoSchema,
  type AvailabilityRecord,
} from './schemas'
import { checkProxyResponse } from './workdotcom-error'

const WORKDOTCOM_PROXY_PATH = 'workdotcom/v1/proxy'
/** In ms. A search is a POST, which has no timeout by default. */
const SEARCH_TIMEOUT = 25_000

export type ShiftChange =
  | { recordId: Id; startTime: Iso; updateAcceptanceStatus: 'Accepted' }
  | { recordId: Id; updateAcceptanceStatus: 'Rejected' }

const proxy = (method: 'GET' | 'POST' | 'PATCH', path: string, options?: { body: unknown; timeout?: number }) =>
  request('json', method, `${WORKDOTCOM_PROXY_PATH}/${path}`, options).then(checkProxyResponse)

const parseList = <S extends GenericSchema>(item: S, body: unknown) =>
  parseReply(looseObject({ data: listOf(item) }), body).data

export const WorkdotcomApi = {
  getEmployee: async () => parseReply(employeeSchema, await proxy('GET', 'employee')),

  getShiftFacilityPlans: async () => parseList(planSchema, await proxy('GET', 'shifts')),

  patchShiftDay: (planId: Id, records: ShiftChange[]) =>
    proxy('PATCH', `shifts/${encodeURIComponent(planId)}`, { body: records }),

  async getSelfSchedulingShifts(planId: Id, body: { startDateTime: Iso }) {
    const path = `shifts/${encodeURIComponent(planId)}/search`
    return parseList(searchResultSchema, await proxy('POST', path, { body, timeout: SEARCH_TIMEOUT }))
  },

  getAvailability: async () => parseList(availabilityRequestSchema, await proxy('GET', 'availability')),

  patchAvailability: (planId: Id, records: AvailabilityRecord[]) =>
    proxy('PATCH', `availability/${encodeURIComponent(planId)}`, { body: records }),

  getUserInfo: async () => parseReply(userInfoSchema, await request('json', 'GET', 'workdotcom/v1/userinfo')),

  logout: () => request('json', 'POST', 'workdotcom/v1/logout'),
}
