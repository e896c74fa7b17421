import { fallback, nullish, record, string } from 'valibot'
import { flag, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { CurrentFeatures } from '../../base/records/features'

const scopes = fallback(record(string(), fallback(nullish(flag), false)), {})

export async function fetchCurrentFeatures(): Promise<CurrentFeatures> {
  return parseReply(record(string(), scopes), await request('json', 'GET', '/current_features/'))
}
