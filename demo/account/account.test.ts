/*
 * Checks the account and work request routes by sending requests as Eve to one shared demo server.
 * A table covers single requests with their status and body. Two longer tests read a state, change
 * it with a POST and read it again.
 */
import { beforeEach, expect, test } from 'vitest'
import type { StatusReply } from '../../src/base/records/comfort'
import type { NoticeList } from '../../src/base/records/people'
import { form, json, multipart, openDemo, type RequestOptions } from '../test-client'

const { control, send } = await openDemo()
// The table's accepted validation survey closes Eve's survey. Without a reset, the later test
// would no longer find it due.
beforeEach(() => control.reset({ now: '2026-12-21T09:00:00Z' }))

/**
 * A complete set of answers, with the lowest valid score, 0, and the highest, 10. A survey of type
 * `satisfaction` starts at 1 instead, so there a 0 is refused.
 */
const survey = { type: 'validation', version: 3, more_productive: 4, satisfaction: 0, nps: 10 }

test.each<[request: string, sent: RequestOptions, status: number, body: object]>([
  ['POST /comment/', form({ comment: ' ' }), 200, { success: false }],
  ['POST /invite/', form({ message: 'Hi', email_addresses: 'a@x.io,' }), 400, {}],
  ['POST /survey_response/', multipart(survey), 200, {}],
  ['POST /survey_response/', multipart({ ...survey, nps: 11 }), 400, {}],
  ['POST /survey_response/', form({ type: 'satisfaction', satisfaction: '5' }), 200, {}],
  ['POST /survey_response/', form({ type: 'satisfaction', satisfaction: '0' }), 400, {}],
  ['POST /work_order/', json({ tags: [], comment: '' }), 200, { success: false }],
  ['GET /work_request_data/hq/any', {}, 200, { HQ: { IT: { Printer: { 'Paper jam': 'GROUP-7' } } } }],
  ['GET /user_list/works/any', {}, 200, { user_list: { 0: { name: 'Dan Holt', email: 'dan@birch.test' } } }],
  ['GET /user_list/none/any', {}, 404, {}],
])('%s with %j responds with %i', async (request, sent, status, body) => {
  // `toMatchObject` ignores keys that are not listed, so `{}` accepts any object, and the key 0
  // picks the first entry of the long user list.
  expect(await send('eve', request, sent)).toMatchObject({ status, body })
})

test('a survey is due until the user dismisses it', async () => {
  const isDue = async () =>
    (await send<StatusReply>('eve', 'GET /building/_current/')).body.surveys?.show_validation_survey
  expect(await isDue()).toBe(true)
  await send('eve', 'POST /survey_dismiss/', multipart({ type: 'validation' }))
  expect(await isDue()).toBe(false)
})

test('lists notices by organisation or by place, and marks only the given notice as read', async () => {
  const unread = async (path: string) =>
    (await send<NoticeList>('eve', `GET /api/v1/notifications/${path}`)).body.notifications_data
      .total_unread_notifications
  const here = 'location?portfolio_id=p-birch&building_id=b-hq&floor_id=fhq3&location_id='
  expect([await unread('global/'), await unread(here)]).toEqual([3, 2])
  await send('eve', 'POST /api/v1/notifications/mark_read', json({ notification_ids: ['nt-1'] }))
  // `nt-1` counts globally but not at this place: 3 drops to 2, while the count for the place
  // stays at 2.
  expect([await unread('global/'), await unread(here)]).toEqual([2, 2])
})
