/*
 * Sends the Work.com requests and parses the replies that the app reads into records with
 * defaults. Most calls go through `proxy`, which turns an error reported in a successful response
 * into a rejection. Submissions add `submit` on top, which can have the home card refetched; plain
 * reads do not emit that event here.
 */
import { looseObject, type GenericSchema } from 'valibot'
import { emit } from '../../base/events'
import { request } from '../../base/http'
import { listOf, parseReply } from '../../base/parse-reply'
import type { Id, Iso } from '../../base/records/common'
import { refreshOnForbidden } from '../../data/workdotcom/employee'
import {
  availabilityRequestSchema,
  employeeSchema,
  planSchema,
  searchResultSchema,
  userInfoSchema,
  type AvailabilityRecord,
} from './schemas'
import { checkProxyResponse } from './workdotcom-error'

declare module '../../base/events' {
  interface Events {
    /** Requests a refetch of the home card's record, the only source of the sign-in state. */
    'workdotcom.refreshCard': undefined
  }
}

const WORKDOTCOM_PROXY_PATH = 'workdotcom/v1/proxy'
/** In ms. By default only GET requests have a timeout. */
const TIMEOUT = 25_000

/**
 * Accepting must state a start time; rejecting names only the record.
 */
export type ShiftChange =
  | { recordId: Id; startTime: Iso; updateAcceptanceStatus: 'Accepted' }
  | { recordId: Id; updateAcceptanceStatus: 'Rejected' }

const proxy = (method: 'GET' | 'POST' | 'PATCH', path: string, body?: unknown) =>
  request('json', method, `${WORKDOTCOM_PROXY_PATH}/${path}`, { body, timeout: TIMEOUT }).then(checkProxyResponse)

/** Sends what the user has submitted. If the sign-in has expired, refetches the card, which offers a new one. */
async function submit(method: 'POST' | 'PATCH', path: string, body: unknown) {
  // The `await` is needed: returning the bare promise would let its rejection bypass the `catch`.
  try {
    return await proxy(method, path, body)
  } catch (error) {
    // The error is thrown on, so the caller still learns that the submission failed.
    refreshOnForbidden([error], () => emit('workdotcom.refreshCard'))
    throw error
  }
}

/**
 * Lists arrive wrapped as `{ data: [...] }`; the result is the bare list.
 */
const parseList = <S extends GenericSchema>(item: S, body: unknown) =>
  parseReply(looseObject({ data: listOf(item) }), body).data

export const WorkdotcomApi = {
  getEmployee: async () => parseReply(employeeSchema, await proxy('GET', 'employee')),

  getShiftFacilityPlans: async () => parseList(planSchema, await proxy('GET', 'shifts')),

  // The id is encoded so that it stays one path segment: "a/b" becomes "a%2Fb".
  patchShiftDay: (planId: Id, records: ShiftChange[]) =>
    submit('PATCH', `shifts/${encodeURIComponent(planId)}`, records),

  // Though it only searches, this goes through `submit`, so an expired sign-in refetches the card
  // here too.
  async getSelfSchedulingShifts(planId: Id, body: { startDateTime: Iso }) {
    return parseList(searchResultSchema, await submit('POST', `shifts/${encodeURIComponent(planId)}/search`, body))
  },

  getAvailability: async () => parseList(availabilityRequestSchema, await proxy('GET', 'availability')),

  patchAvailability: (planId: Id, records: readonly AvailabilityRecord[]) =>
    submit('PATCH', `availability/${encodeURIComponent(planId)}`, records),

  // This and `logout` have their own paths outside the proxy, so `checkProxyResponse` does not see
  // their replies.
  getUserInfo: async () => parseReply(userInfoSchema, await request('json', 'GET', 'workdotcom/v1/userinfo')),

  logout: () => request('json', 'POST', 'workdotcom/v1/logout', { allowHtml: true, timeout: TIMEOUT }),
}
