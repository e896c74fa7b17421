import { fallback, nullish, record, string } from 'valibot'
import { flag, read } from '../../base/boundary'
import { request } from '../../base/http'
import type { CurrentFeatures } from '../../base/records/features'

const scopes = fallback(record(string(), fallback(nullish(flag), false)), {})

export async function fetchCurrentFeatures(): Promise<CurrentFeatures> {
  return read(record(string(), scopes), await request('json', 'GET', '/current_features/'))
}
