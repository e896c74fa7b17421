import { expect, test } from 'vitest'
import type { StatusReply } from '../../base/records/comfort'
import { isRequestPending, minutesUntil, toZoneStatus } from './zone-status'

const NOW = 10_000
const reply = (key: string, more: object = {}) =>
  ({ status: [key], server_time: NOW, location: { lockout_duration: 600 }, ...more }) as unknown as StatusReply
const sent = (secondsAgo: number) => ({ command: { submitted_at: NOW - secondsAgo, max_staleness: 60 } })
const coolingOnly = { location: { heat_works: false } }

test.each([
  ['nothing asked', reply('default'), 'default'],
  ['heat on its way', reply('default', { complaint_status: { method: 'heat' } }), 'toocold'],
  ['cold on its way', reply('default', { complaint_status: { method: 'cool' } }), 'toohot'],
  ['done', reply('default', { complaint_status: { status: 'done', method: 'heat' } }), 'default'],
  ['timed out just now', reply('default', { complaint_status: { status: 'timeout', ...sent(239) } }), 'timeout'],
  ['timed out long ago', reply('default', { complaint_status: { status: 'timeout', ...sent(240) } }), 'default'],
  ['failed, told flat', reply('default', { complaint_status: { status: 'failed', ...sent(9).command } }), 'failed'],
  ['building off', reply('off'), 'default'],
  ['asked after hours', reply('off', { complaint_status: sent(300) }), 'afterhours'],
  ['asked after hours a while ago', reply('off', { complaint_status: sent(301) }), 'default'],
  ['heat where there is none', reply('pre-hotblast', coolingOnly), 'pre-non-cooling'],
  ['heat wished there', reply('default', { ...coolingOnly, complaint_status: { method: 'heat' } }), 'toocold'],
  ['feedback', reply('noblast_toohot', { location: { feedback_only: true } }), 'toohot-feedback'],
])('%s', (_, answer, key) => expect(toZoneStatus(answer).statusDisplayKey).toBe(key))

test('who asked is told by the vote, else by the request', () => {
  const vote = { ...reply('toohotvote'), status: ['toohotvote', null, { is_you: true }] } as StatusReply
  expect(toZoneStatus(vote).userIsInitiator).toBe(true)
  const unknown = { ...reply('toohotvote'), status: ['toohotvote', null, null] } as StatusReply
  expect(toZoneStatus(unknown).userIsInitiator).toBe(false)
  const request = { complaint_status: { initiators: [{ is_you: false }, { is_you: true }] } }
  expect(toZoneStatus(reply('default', request)).userIsInitiator).toBe(true)
  expect(toZoneStatus(reply('default')).userIsInitiator).toBeUndefined()
})

test('minutes are whole, and never none', () => {
  expect([-5, 30, 89, 90, 600].map(seconds => minutesUntil(NOW + seconds, NOW))).toEqual([1, 1, 1, 2, 10])
})

test('a request is pending until the building has settled it', () => {
  expect(isRequestPending(reply('pre-coldblast'))).toBe(true)
  expect(isRequestPending(reply('default', { complaint_status: {} }))).toBe(true)
  expect(isRequestPending(reply('default', { complaint_status: { status: 'done' } }))).toBe(false)
  expect(isRequestPending(reply('default', { complaint_status: null }))).toBe(false)
})
