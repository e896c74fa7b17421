/*
 * Tests the search routes of the demo server as signed-in users see them. All requests go to one
 * server with a set clock, and `search` returns just the results of a response. Most tests compare
 * the hits as one readable line made by `named`, so they check the order as well as the selection.
 */
import { expect, test } from 'vitest'
import type { SearchHit } from '../../src/base/records/search'
import { openDemo } from '../test-client'

const { control, send } = await openDemo({ now: '2026-12-21T09:00:00Z' })

const search = async (address: string, user = 'ada') =>
  (await send<{ results: SearchHit[] }>(user, `GET /v1/search${address}`)).body.results
/**
 * Names such as "Fig 3" say nothing about the building, so its short name goes in front. People
 * have none, and trimming removes the leftover space.
 */
const named = (hits: SearchHit[]) =>
  hits.map(({ name, buildingShortname }) => `${buildingShortname ?? ''} ${name}`.trim()).join(', ')

// Typed words match the beginnings of words in any case, and a word may match the building instead
// of the name: "OAK wo" finds Oak 1 in works. The value `All` for `floor_id` does not limit the
// floor, as the hits from eight floors show.
test.each([
  ['?combineResults=true&query=OAK%20wo', 'works Oak 1, works Oak 2, works Oak 3'],
  ['/buildings?combineResults=true&query=birch%20p', 'park Birch Park, pav Birch Pavilion'],
  [
    '/floors?combineResults=true&directionsEnabled=1&campus_building_id=b-park&building_id=b-works',
    'works 1, works 2, works 3',
  ],
  ['/rooms?combineResults=true&floor_id=fhq3&capacity_min=10', 'hq Fir 3, hq Fig 3, hq Ivy 3'],
  [
    '/rooms?combineResults=true&floor_id=All&capacity_min=13&capacity_max=20',
    [1, 2, 3, 4, 5, 6, 7, 8].map(n => `hq Fig ${n}`).join(', '),
  ],
  ['/amenities?combineResults=true&category=Food%20and%20Drink&building_id=b-pav', 'pav Coffee, pav Water'],
  ['/desks?combineResults=true&obfuscated_id=d-hq-3-17', 'hq 3.017'],
  ['/neighborhoods?combineResults=true&query=gro%203', 'hq Grove'],
  ['/users?combineResults=true&query=ada', 'Ada Moss'],
])('%s finds %s', async (address, names) => {
  expect(named(await search(address))).toBe(names)
})

// The desk row writes `documentType` in lower case although the records say `Desk`, so this
// comparison must ignore case.
test.each([
  ['/rooms?combineResults=true&building=b-hq&documentType=RoomLocation&hasBooking=1', 104],
  ['/desks?combineResults=true&building=b-hq&documentType=desk&hasBooking=1', 2534],
  ['/locations?combineResults=true&searchGroup=Location&floor_id=fhq3', 12],
])('%s finds %i places', async (address, count) => {
  expect(await search(address)).toHaveLength(count)
})

test('people results include booked desks only if the person shares their workspace', async () => {
  const find = async (query: string) => (await search(`/users?combineResults=true&query=${query}`))[0]
  // The booking starts three days after the server's clock, so it is still to come when the search
  // runs.
  const id = control.book('bo', 'd-hq-3-250', '2026-12-24T08:00:00Z', '2026-12-24T17:00:00Z')
  expect((await find('bo%20reed'))?.bookedDesks).toContainEqual(
    expect.objectContaining({ id, desk: expect.objectContaining({ name: '3.250', buildingId: 'b-hq' }) as unknown }),
  )
  const eve = await find('eve%20lund')
  expect(eve).toMatchObject({ hitType: 'user', workspaceShared: false })
  // The member must be absent. An empty list would fail this test.
  expect(eve).not.toHaveProperty('bookedDesks')
})

test('a user in another company finds neither Birch buildings nor Birch people', async () => {
  // The same search by different users must give separate results: fay gets only her own company's
  // building, and a query that finds a person for ada finds nobody here.
  expect(named(await search('/buildings?combineResults=true', 'fay'))).toBe('bay Harbor Point')
  expect(await search('/users?combineResults=true&query=ada', 'fay')).toEqual([])
  expect((await send('ada', 'GET /v1/search/lifts?combineResults=true')).status).toBe(404)
})
