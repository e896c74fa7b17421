// @vitest-environment node
import { afterAll, expect, test } from 'vitest'
import { createDemoServer } from '../server'
import { as, ask } from '../test-client'

const { url, control, close } = await createDemoServer()
afterAll(close)

test.each([
  ['/v1/amenities/a-hq-3-1', 'ada', 200, '"kind":{"code":"coffee-station","name":"Coffee"}'],
  ['/v1/amenities/a-hq-3-7', 'ada', 200, '"kind":{"code":"","name":"Lost and found"}'],
  ['/v1/amenities/a-hq-3-1', 'fay', 404, 'error'],
  ['/v1/amenities/a-hq-3-99', 'ada', 404, 'error'],
  ['/media/amenities/a-hq-3-1.svg', 'ada', 200, '>Kitchen<'],
])('%s answers %s with %i', async (path, user, status, part) => {
  const got = await ask(url, path, { headers: as(control.session(user)) })
  expect(got.status).toBe(status)
  expect(got.text).toContain(part)
})
