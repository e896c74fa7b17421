/*
 * Requests amenity details and place pictures as different users, and checks the status and a part
 * of the response.
 */
import { expect, test } from 'vitest'
import { openDemo } from '../test-client'

const { send } = await openDemo()

test.each([
  ['/v1/amenities/a-hq-3-1', 'ada', 200, '"kind":{"code":"coffee-station","name":"Coffee"}'],
  ['/v1/amenities/a-hq-3-7', 'ada', 200, '"kind":{"code":"","name":"Lost and found"}'],
  ['/v1/amenities/a-hq-3-1', 'fay', 404, 'error'],
  ['/v1/amenities/a-hq-3-99', 'ada', 404, 'error'],
  ['/media/places/a-hq-3-1.svg', 'ada', 200, '>Kitchen<'],
  ['/media/places/zr-hq-3-2.svg', 'ada', 200, '>Elm<'],
])('%s as %s responds with %i', async (path, user, status, part) => {
  const response = await send(user, `GET ${path}`)
  expect(response.status).toBe(status)
  // Compares raw text, so the order of the JSON keys matters too.
  expect(response.text).toContain(part)
})
