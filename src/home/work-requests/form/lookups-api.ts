import { array, looseObject, record, string, unknown } from 'valibot'
import { request } from '../../../base/http'
import { listOf, parseReply } from '../../../base/parse-reply'

export interface RequestData {
  location: string
  /** Type > category > subcategory > assignment group. */
  types: Record<string, Record<string, Record<string, unknown>>>
}

/** Unknown fields are kept, because the server expects the selected user's whole record in the submission. */
export interface ListedUser {
  name: string
  [member: string]: unknown
}

const types = record(string(), record(string(), record(string(), unknown())))

const lookUp = (path: string, building: string, client: string) =>
  request('json', 'GET', `${path}/${encodeURIComponent(building)}/${encodeURIComponent(client)}`)

/** Uses only the first location in the response. */
export async function fetchRequestData(building: string, client: string): Promise<RequestData> {
  const locations = parseReply(record(string(), unknown()), await lookUp('/work_request_data', building, client))
  const [location = ''] = Object.keys(locations)
  return { location, types: parseReply(types, locations[location]) }
}

export async function fetchUserList(building: string, client: string): Promise<ListedUser[]> {
  const reply = parseReply(looseObject({ user_list: array(unknown()) }), await lookUp('/user_list', building, client))
  return parseReply(listOf(looseObject({ name: string() })), reply.user_list)
}
