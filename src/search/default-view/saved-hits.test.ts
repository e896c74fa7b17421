/*
 * Checks how saved places become search hits, with and without zone data. Spreading `known` into
 * an entry stands for a zone whose building has been loaded.
 */
import { expect, test } from 'vitest'
import { toFavoriteHits, toRecentHits } from './saved-hits'

const known = {
  location: { mode: 'room', zoneName: 'Oak' },
  floor: { id: 'f3', name: '3' },
  building: { id: 'hq', shortname: 'hq', fullname: 'Birch House' },
}

test('a favourite shows its own name, and is left out while its zone is not known', () => {
  // The second entry has no name of its own and falls back to the zone's "Oak"; the third has no
  // zone data and is dropped.
  const favorites = [
    { locationId: 'z1', name: 'Stand-up', ...known },
    { locationId: 'z2', ...known },
    { locationId: 'z3' },
  ]
  expect(toFavoriteHits(favorites as never)).toMatchObject([
    { id: 'z1', hitType: 'room', visname: 'Stand-up', floor: 'f3' },
    { id: 'z2', visname: 'Oak' },
  ])
})

test('lists three recent places except the current one, using saved names for unknown zones', () => {
  const saved = { zoneName: '1 North', floorName: '1', buildingShortName: 'works', buildingFullName: 'The Works' }
  // The current place is removed before the cut to three, so "z3" still fits and "z4" does not.
  const recents = [
    { locationId: 'z1', ...known },
    { locationId: 'here', ...known, isCurrentLocation: true },
    { locationId: 'z2', ...saved },
    { locationId: 'z3', ...known },
    { locationId: 'z4', ...known },
  ]
  expect(toRecentHits(recents as never)).toMatchObject([
    { id: 'z1' },
    { id: 'z2', hitType: 'location', visname: '1 North', buildingShortname: 'works', buildingName: 'The Works' },
    { id: 'z3' },
  ])
})
