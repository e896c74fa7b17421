/*
 * Follows the visible layers through a series of toggles on a fresh store, starting from the
 * default visibility.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { useMapEntities } from './map-entities-store'

test('showing the air layer hides the neighborhoods layer, and vice versa', () => {
  setActivePinia(createPinia())
  const map = useMapEntities()
  const shown = () => Object.entries(map.layers).flatMap(([key, layer]) => (layer.visible ? [key] : []))
  expect(shown()).toEqual(['air', 'light', 'amenities', 'room', 'desks'])
  map.toggle('neighborhoods')
  expect(shown()).toEqual(['light', 'amenities', 'room', 'desks', 'neighborhoods'])
  map.toggle('light')
  // Showing air again removes neighborhoods, while light stays hidden because it is not in the
  // exclusive pair.
  map.toggle('air')
  expect(shown()).toEqual(['air', 'amenities', 'room', 'desks'])
})
