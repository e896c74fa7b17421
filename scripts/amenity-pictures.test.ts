/*
 * Checks that the path of every amenity type exists in static/img; a failure shows the types and
 * paths without a file.
 */
import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { amenityIcons } from '../src/kit/icons/amenity-icons.ts'

test('every amenity type has an image file', () => {
  const file = (path: string) => join(import.meta.dirname, '../static/img', path)
  expect([...amenityIcons].filter(([, path]) => !existsSync(file(path)))).toEqual([])
})
