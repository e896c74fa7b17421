/*
 * Mounts the share links for a website and reads the shared address back from each link's query.
 * All parameter values are compared, so an additional parameter would fail the test.
 */
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import ShareIcons from './share-icons.vue'

const linksFor = (domain: string) => mount(ShareIcons, { props: { placement: 'Invite', domain } }).findAll('a')

test('each network’s link shares the website, and there are none without a website', () => {
  const shared = linksFor('auralo.test').map(({ element }) => [
    element.dataset['name'],
    ...new URL(element.href).searchParams.values(),
  ])
  expect(shared).toEqual(['LinkedIn', 'Twitter', 'Facebook', 'Google+'].map(name => [name, 'https://auralo.test']))
  expect(linksFor('')).toEqual([])
})
