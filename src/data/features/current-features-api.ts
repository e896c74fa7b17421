/*
 * Fetches the user's features and the scopes in which each applies.
 */
import { fallback, nullish, pipe, record, string, transform } from 'valibot'
import { flag, parseReply, withoutNulls } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { CurrentFeatures } from '../../base/records/features'

/**
 * A null scope is dropped, an unreadable one becomes false, and a feature whose value is not a
 * record gets no scopes.
 */
const scopes = fallback(pipe(record(string(), fallback(nullish(flag, null), false)), transform(withoutNulls)), {})

export async function fetchCurrentFeatures(): Promise<CurrentFeatures> {
  return parseReply(record(string(), scopes), await request('json', 'GET', '/current_features/'))
}
