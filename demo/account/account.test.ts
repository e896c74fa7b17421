// @vitest-environment node
import { afterAll, beforeEach, expect, test } from 'vitest'
import type { NoticeList } from '../../src/base/records/people'
import { createDemoServer } from '../server'
import { as, ask, FORM, JSON_BODY } from '../test-client'

const { url, control, close } = await createDemoServer()
afterAll(close)
beforeEach(() => control.reset({ now: '2026-12-21T09:00:00Z' }))

const MULTIPART = { 'content-type': 'multipart/form-data; boundary=x' }
const form = (fields: Record<string, unknown>) =>
  Object.entries(fields)
    .map(([name, value]) => `--x\r\nContent-Disposition: form-data; name="${name}"\r\n\r\n${String(value)}\r\n`)
    .join('') + '--x--'

async function send(path: string, headers = {}, body?: string) {
  const reply = await ask(url, path, {
    method: body ? 'POST' : 'GET',
    headers: { ...as(control.session('eve')), ...headers },
    ...(body ? { body } : {}),
  })
  return { status: reply.status, body: JSON.parse(reply.text) as unknown }
}
const survey = { type: 'validation', version: 3, more_productive: 4, satisfaction: 0, nps: 10 }

test.each([
  ['/comment/', FORM, 'comment=Too%20loud', 200, { success: true }],
  ['/comment/', FORM, 'comment=', 200, { success: false }],
  ['/invite/', FORM, 'message=Hi&email_addresses=a%40x.io%2Cb%40x.io', 200, {}],
  ['/invite/', FORM, 'message=Hi&email_addresses=a%40x.io%2C', 400, {}],
  ['/survey_response/', MULTIPART, form(survey), 200, {}],
  ['/survey_response/', MULTIPART, form({ ...survey, nps: 11 }), 400, {}],
  ['/survey_response/', FORM, 'type=satisfaction&satisfaction=5', 200, {}],
  ['/survey_response/', FORM, 'type=satisfaction&satisfaction=0', 400, {}],
  [
    '/work_order/',
    JSON_BODY,
    '{"tags":["leak"],"comment":"","isAnonymous":false,"deskId":null}',
    200,
    { success: true },
  ],
  ['/work_order/', JSON_BODY, '{"tags":[],"comment":""}', 200, { success: false }],
  ['/work_request_data/hq/any', {}, undefined, 200, { HQ: { IT: { Printer: { 'Paper jam': 'GROUP-7' } } } }],
  ['/user_list/works/any', {}, undefined, 200, { user_list: { 0: { name: 'Dan Holt', email: 'dan@birch.test' } } }],
  ['/user_list/none/any', {}, undefined, 404, {}],
  ['/building/b-hq/weather/', {}, undefined, 200, { current: { icon: expect.any(String) as string } }],
])('%s with %j and %j answers %i', async (path, headers, body, status, reply) => {
  expect(await send(path, headers, body)).toMatchObject({ status, body: reply })
})

test('a survey is due until it is answered or waved away', async () => {
  const isDue = async () =>
    ((await send('/building/_current/')).body as { surveys: { show_validation_survey: boolean } }).surveys
      .show_validation_survey
  expect(await isDue()).toBe(true)
  await send('/survey_dismiss/', MULTIPART, form({ type: 'validation' }))
  expect(await isDue()).toBe(false)
})

test('notices concern an organisation or a place, and are read one by one', async () => {
  const unread = async (path: string) =>
    ((await send(`/api/v1/notifications/${path}`)).body as NoticeList).notifications_data.total_unread_notifications
  const here = 'location?portfolio_id=p-birch&building_id=b-hq&floor_id=fhq3&location_id='
  expect([await unread('global/'), await unread(here)]).toEqual([3, 2])
  await send('/api/v1/notifications/mark_read', JSON_BODY, '{"notification_ids":["nt-1"]}')
  expect([await unread('global/'), await unread(here)]).toEqual([2, 2])
})
