import { fallback, nullish, record, string } from 'valibot'
import { flag, read } from '../../base/boundary'
import { LOAD_TIMEOUT, request } from '../../base/http'
import type { CurrentFeatures } from '../../base/records/features'

const scopes = fallback(record(string(), fallback(nullish(flag), false)), {})

/** Asked again and again, so one answer that never comes must not hold up the next question. */
export async function fetchCurrentFeatures(): Promise<CurrentFeatures> {
  const reply = await request('json', 'GET', '/current_features/', { timeout: LOAD_TIMEOUT })
  return read(record(string(), scopes), reply)
}
