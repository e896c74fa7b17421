/*
 * Checks how a status reply becomes a display key, an initiator flag, a minute count and a pending
 * flag. `reply` builds a minimal reply around a fixed server time, so time limits can be tested to
 * the second.
 */
import { expect, test } from 'vitest'
import type { StatusReply } from '../../base/records/comfort'
import { isRequestPending, minutesUntil, toZoneStatus } from './zone-status'

const NOW = 10_000
/**
 * The spread is shallow, so a `location` in `more` replaces the default one along with its
 * `lockout_duration`.
 */
const reply = (key: string, more: object = {}) =>
  ({ status: [key], server_time: NOW, location: { lockout_duration: 600 }, ...more }) as unknown as StatusReply
/**
 * With 60 s of staleness and 180 s of display time, a failure shows for less than 240 s: at 239
 * the limit is NOW + 1, at 240 it is NOW and the key stays `default`.
 */
const sent = (secondsAgo: number) => ({ command: { submitted_at: NOW - secondsAgo, max_staleness: 60 } })
const coolingOnly = { location: { heat_works: false } }

// The after-hours limit is inclusive, so 300 s still counts and 301 does not. `default` has no
// cooling-only variant, so pending heating stays `toocold` there.
test.each([
  ['no request', reply('default'), 'default'],
  ['heating pending', reply('default', { complaint_status: { method: 'heat' } }), 'toocold'],
  ['cooling pending', reply('default', { complaint_status: { method: 'cool' } }), 'toohot'],
  ['done', reply('default', { complaint_status: { status: 'done', method: 'heat' } }), 'default'],
  ['timed out just now', reply('default', { complaint_status: { status: 'timeout', ...sent(239) } }), 'timeout'],
  ['timed out long ago', reply('default', { complaint_status: { status: 'timeout', ...sent(240) } }), 'default'],
  [
    'failed, with the times on the complaint itself',
    reply('default', { complaint_status: { status: 'failed', ...sent(9).command } }),
    'failed',
  ],
  ['building off', reply('off'), 'default'],
  ['requested after hours', reply('off', { complaint_status: sent(300) }), 'afterhours'],
  ['requested after hours a while ago', reply('off', { complaint_status: sent(301) }), 'default'],
  ['heating in a cooling-only zone', reply('pre-hotblast', coolingOnly), 'pre-non-cooling'],
  [
    'heating pending in a cooling-only zone',
    reply('default', { ...coolingOnly, complaint_status: { method: 'heat' } }),
    'toocold',
  ],
  ['a key that every object has', reply('constructor', coolingOnly), 'constructor'],
  ['feedback', reply('noblast_toohot', { location: { feedback_only: true } }), 'toohot-feedback'],
])('derives the display key: %s', (_, response, key) => expect(toZoneStatus(response).statusDisplayKey).toBe(key))

test('takes the initiator from the vote, falling back to the comfort request', () => {
  const vote = { ...reply('toohotvote'), status: ['toohotvote', null, { is_you: true }] } as StatusReply
  expect(toZoneStatus(vote).userIsInitiator).toBe(true)
  // Without a known voter the result is false, not undefined, because a vote key still puts `{
  // is_you: false }` into the list.
  const unknown = { ...reply('toohotvote'), status: ['toohotvote', null, null] } as StatusReply
  expect(toZoneStatus(unknown).userIsInitiator).toBe(false)
  const request = { complaint_status: { initiators: [{ is_you: false }, { is_you: true }] } }
  expect(toZoneStatus(reply('default', request)).userIsInitiator).toBe(true)
  expect(toZoneStatus(reply('default')).userIsInitiator).toBeUndefined()
})

test('minutesUntil rounds to whole minutes and returns at least 1', () => {
  // 89 s is 1.48 minutes and gives 1, 90 s is 1.5 and gives 2; a time already past is raised to 1.
  expect([-5, 30, 89, 90, 600].map(seconds => minutesUntil(NOW + seconds, NOW))).toEqual([1, 1, 1, 2, 10])
})

test('a request is pending during a "pre-" status or while its complaint has no status', () => {
  expect(isRequestPending(reply('pre-coldblast'))).toBe(true)
  expect(isRequestPending(reply('default', { complaint_status: {} }))).toBe(true)
  expect(isRequestPending(reply('default', { complaint_status: { status: 'done' } }))).toBe(false)
  // Null means no complaint, whereas `{}` above is a complaint without a status.
  expect(isRequestPending(reply('default', { complaint_status: null }))).toBe(false)
})
