/*
 * Checks when a status response preserves the user's input, and which tags and comments make a
 * request complete.
 */
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { useWorkRequest } from '../../../data/work-request/work-request-store'
import { applyWorkRequestConfig, isComplete } from './work-request-rules'

// The first response is for zone air-1 with room-1 at the same spot, so only room-2 counts as a
// move.
test.each([
  ['the same zone', 'air-1', true],
  ['the room at the same spot', 'room-1', true],
  ['another zone', 'room-2', false],
])('a status response for %s (%s) keeps the input: %s', (_, zoneID, isKept) => {
  setActivePinia(createPinia())
  const form = useWorkRequest()
  const tags = [{ value: 'leak', text: 'Leak' }]
  const first = { zoneID: 'air-1', roomZoneID: 'room-1', tags }
  applyWorkRequestConfig(first)
  form.updateTag({ value: 'leak', selected: true })
  form.formData.comment = 'Drips'
  applyWorkRequestConfig({ zoneID, tags }, first)
  expect([form.selectedTags, form.formData.comment]).toEqual(isKept ? [['leak'], 'Drips'] : [[], ''])
})

// The tag 'other' needs a comment that is more than blanks, even if none is required. For 'leak'
// with a required comment, a single space is enough.
test.each([
  [[], 'Drips', false, false],
  [['leak'], '', false, true],
  [['leak'], '', true, false],
  [['leak'], ' ', true, true],
  [['other'], ' ', false, false],
  [['other'], 'x', false, true],
])('tags %j with comment "%s" (required: %s) are complete: %s', (tags, comment, isRequired, expected) => {
  expect(isComplete(tags, comment, isRequired)).toBe(expected)
})
