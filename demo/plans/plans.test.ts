/*
 * Requests floor plan tiles through the demo's routes, then separately compares the drawn rooms
 * and furniture with the planned corridors. The second test calls the planning and drawing
 * functions directly, without a request.
 */
import { expect, test } from 'vitest'
import { deskCountOf, sites } from '../seed/buildings'
import { planFloor } from '../seed/floor-plan'
import { locations } from '../seed/locations'
import { openDemo } from '../test-client'
import { officePlan } from './office'

const { send } = await openDemo()

// Zoom 3 is the finest, with 512 plan units to a tile, so 3_7_4 starts at 7 × 512 = 3584 and 4 ×
// 512 = 2048.
test.each([
  ['hq/img/3/inverted/0_0_0.png', 200, '>Oak<'],
  ['hq/img/3/inverted/3_7_4.png', 200, 'viewBox="3584 2048 512 512"'],
  ['hq/img/3/inverted/3_8_0.png', 404, ''],
  ['hq/img/3/inverted/4_0_0.png', 404, ''],
  ['hq/img/9/inverted/0_0_0.png', 404, ''],
  ['pav/img/Hall%20%26%20Garden%20%231/s-1/inverted/1_0_0.png', 200, '>Garden<'],
  ['park/img/Site/inverted/0_0_0.png', 200, '>Birch House<'],
])('%s responds with %i', async (address, status, part) => {
  const response = await send('ada', `GET /manage/building/${address}`)
  expect(response.status).toBe(status)
  expect(response.text).toContain(part)
  if (status === 200) expect(response.headers['content-type']).toContain('image/svg+xml')
})

test('no corridor crosses furniture or a room', () => {
  for (const site of sites.filter(({ width }) => width !== 3000))
    for (const floor of locations.find(({ id }) => id === site.record.id)!.floors) {
      const desks = deskCountOf(site, floor.id)
      const { ways } = planFloor(floor.mapDimensions.x === 4000 ? 4000 : 2280, desks, site.wings)
      const things = officePlan(floor, site, false).filter(({ svg }) => /"(top|room|core)"/.test(svg))
      // The 0.1 tolerance makes merely touching a corridor's upper or lower edge a conflict, while
      // touching it sideways is allowed. Each way must list its smaller x and y first, or overlaps
      // would be missed.
      const conflicting = things.filter(({ box: [x, y, w, h] }) =>
        ways.some(([[x1, y1], [x2, y2]]) => x < x2 && x + w > x1 && y < y2 + 0.1 && y + h > y1 - 0.1),
      )
      expect(conflicting).toEqual([])
    }
})
