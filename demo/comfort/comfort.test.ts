/*
 * Tests the simulated air zones through HTTP requests, with a control object that places users,
 * casts other people's votes and moves time. Each test starts at a frozen 09:00 UTC, which is
 * 1797843600 in Unix seconds, so end times can be written as constants. Most checks vote, advance
 * the clock past a stage's end and read the status again.
 */
import { beforeEach, expect, test } from 'vitest'
import type { StatusReply, TempPrefs, VoteKind } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import { openDemo } from '../test-client'

/**
 * The demo is opened once and shared by the tests below.
 */
const { control, send, freezeAt } = await openDemo()
beforeEach(() => freezeAt('2026-12-21T09:00:00Z'))

/**
 * Reads the status of the zone where the user currently is, so a test about another zone has to
 * place the user there first.
 */
const getStatus = async (user = 'ada') => (await send<StatusReply>(user, 'GET /building/_current/')).body
const vote = (zoneId: Id, kind: VoteKind) =>
  send<StatusReply>('ada', `POST /building/hq/complain/id:${zoneId}/${kind}/?coord_x=130&coord_y=1000`)

test('a vote starts cooling for everyone in the zone, locks the voter out, and wears off', async () => {
  control.place('bo', 'za-hq-3-5')
  const { temperatures: before } = await getStatus()
  const { body } = await vote('za-hq-3-5', 'toohot')
  // The lockout is a point in time, not a duration: 09:00 plus ten minutes, in seconds.
  expect(body).toMatchObject({
    status: ['pre-coldblast'],
    voted: true,
    lockout: 1797844200,
    complaint_status: { method: 'cool', initiators: [{ is_you: true }] },
    location: { coordinates: { x: 130, y: 1000 } },
  })
  // A pending complaint has no status property. It appears once the first stage is over.
  expect(body.complaint_status).not.toHaveProperty('status')
  // Bo sees the same request, but not as its initiator. Since the vote is someone else's, the
  // opposite vote and a cancellation would now cause a conflict for bo.
  expect(await getStatus('bo')).toMatchObject({
    status: ['pre-coldblast'],
    lockout: 0,
    complaint_status: { initiators: [{ is_you: false }] },
    conflict_causing_actions: ['toocold', 'cancel'],
    recent_complaints: { 0: { name: 'Ada Moss', first_name: 'Ada', type: 'toohot' } },
  })
  expect((await vote('za-hq-3-5', 'toocold')).body).toMatchObject({ status: ['lockedout'] })

  // A "none" vote is only feedback. It changes what bo sees for a minute, while the cooling goes
  // on for ada.
  control.vote('za-hq-3-5', 'none', 'bo')
  expect(await getStatus('bo')).toMatchObject({ status: ['auralo'] })

  // A stage ends exactly at its limit, so after 20 seconds the blast has already begun.
  control.advance(20_000)
  expect(await getStatus()).toMatchObject({
    status: ['coldblast'],
    complaint_status: { status: 'done' },
    ambient_air: 'max-cooling',
  })
  // At 620 seconds the blast has just ended. It lasted ten minutes at 0.1 degrees per minute,
  // hence the drop of one degree. Another ten minutes bring the temperature back.
  control.advance(600_000)
  const after = await getStatus()
  expect(after).toMatchObject({ status: ['default'], complaint_status: null, lockout: 0 })
  expect(after.temperatures!.temperature).toBeCloseTo(before!.temperature - 1)
  control.advance(600_000)
  expect((await getStatus()).temperatures).toEqual(before)
})

test('opposite votes cause a conflict, unless the first was cancelled', async () => {
  control.vote('za-hq-3-5', 'toohot', 'bo')
  expect((await vote('za-hq-3-5', 'toocold')).body).toMatchObject({ status: ['conflict', 1797844800] })
  // After exactly 20 minutes the conflict is over, and bo's first vote is too old to cause
  // another.
  control.advance(1_200_000)
  expect(await getStatus()).toMatchObject({ status: ['default'] })

  // The clock stands still, so this vote and the cancellation have the same time. Only votes later
  // than a cancellation count as opposing, so ada can then ask for heat.
  control.vote('za-hq-3-5', 'toohot', 'bo')
  expect((await send('ada', 'POST /building/hq/cancel/id:za-hq-3-5/')).body).toMatchObject({
    status: ['default'],
    conflict_causing_actions: [],
  })
  expect((await vote('za-hq-3-5', 'toocold')).body).toMatchObject({ status: ['pre-hotblast'] })
})

test('in buddy mode a second person has to agree', async () => {
  expect((await vote('za-hq-3-2', 'toohot')).body).toMatchObject({ status: ['toohotvote', null, { is_you: true }] })
  // The second voter joins the running request, which then has two names and skips the waiting
  // stage. Ada stays first in the list of initiators.
  control.vote('za-hq-3-2', 'toohot')
  control.place('ada', 'za-hq-3-2')
  expect(await getStatus()).toMatchObject({
    status: ['pre-coldblast'],
    complaint_status: { initiators: [{ is_you: true }, { is_you: false }] },
  })
})

// The third column is expected right after the vote, the fourth 60 seconds later. By then feedback
// has just expired, while an ordinary request has been in its second stage since second 20. Zone
// za-hq-3-8 starts with a colleague's "too hot" vote, so a single opposite vote is enough for a
// conflict.
test.each<[zone: Id, kind: VoteKind, first: unknown, later: unknown]>([
  ['za-hq-3-5', 'none', { status: ['auralo'] }, { status: ['default'] }],
  ['za-hq-3-3', 'toocold', { location: { heat_works: false } }, { status: ['hotblast'], ambient_air: 'non-cooling' }],
  ['za-hq-3-4', 'toohot', { status: ['noblast_toohot'], complaint_status: null }, { status: ['default'] }],
  ['za-hq-3-7', 'toohot', { status: ['off'], complaint_status: { command: { submitted_at: 1797843600 } } }, {}],
  ['za-hq-3-8', 'toocold', { status: ['conflict', 1797844800] }, { status: ['conflict', 1797844800] }],
  ['za-hq-3-9', 'toohot', { float_failure: 1 }, { status: ['coldblast'] }],
  ['za-hq-3-10', 'toohot', { status: ['default'] }, { status: ['default'], complaint_status: { status: 'failed' } }],
  ['za-hq-3-11', 'toohot', { status: ['default'] }, { status: ['default'], complaint_status: { status: 'timeout' } }],
])(
  'special zone %s reports its expected status after a "%s" vote and a minute later',
  async (zone, kind, first, later) => {
    control.place('ada', zone)
    expect((await vote(zone, kind)).body).toMatchObject(first as object)
    control.advance(60_000)
    expect(await getStatus()).toMatchObject(later as object)
  },
)

// The helper puts building hq in each path, so za-bay-2-1 is requested under a building that its
// id does not name.
test.each([
  ['za-hq-3-6', 'toohot', 409],
  ['za-hq-3-12', 'toohot', 500],
  ['za-hq-3-5', 'warm', 404],
  ['zl-hq-3-5', 'toohot', 404],
  ['za-bay-2-1', 'toohot', 404],
])('a vote in %s for "%s" responds with %i', async (zone, kind, status) => {
  expect((await vote(zone, kind as VoteKind)).status).toBe(status)
})

test('serves temperature preferences, and the temperature of each zone on a floor', async () => {
  await vote('za-hq-3-5', 'toohot')
  const { body } = await send<TempPrefs>('ada', 'GET /building/hq/temp_prefs/id:za-hq-3-5/?user=1')
  const { zone, user, ...building } = body
  // The building's time is 36,000,000 ms, or 10:00, because its local time is one hour ahead of
  // UTC in December.
  expect(building).toEqual({ bldg_day_start: 0, bldg_day_end: 86400000, bldg_time: 36000000 })
  expect(zone!.low).toHaveLength(96)
  // At each position the lower limit must stay below the upper one. The value is the second
  // element of each pair.
  expect(zone!.low.every(([, low], i) => low < zone!.high[i]![1])).toBe(true)
  expect(zone!.requests.toohot[0]![0]).toMatchObject({ time: 36000000, date: 'Dec 21' })
  // The user's votes are grouped by age, and the vote just cast belongs in the first of the three
  // groups.
  expect(user!.requests.toohot.map(age => age.length)).toEqual([1, 0, 0])

  const temperatures = await send<object>('ada', 'GET /building/hq/floor/3/temperatures/')
  expect(Object.keys(temperatures.body)).toHaveLength(12)
  expect((await send('ada', 'GET /building/hq/floor/13/temperatures/')).status).toBe(404)
})
