/*
 * Mounts the list with one dismissable announcement and checks that it gets a close button as an
 * error but none as a warning.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import AnnouncementList from './announcement-list.vue'

test.each([
  ['error', true],
  ['warning', false],
] as const)('a dismissable %s has a close button: %s', (kind, hasButton) => {
  const announcements = [{ id: 'a1', headline: 'Maintenance', lines: [], dismissable: true }]
  expect(mount(AnnouncementList, { props: { announcements, kind } }).find('button').exists()).toBe(hasButton)
})
