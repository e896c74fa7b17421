/*
 * Tests how the visible map layer follows the availability of neighborhoods, and when a desk gets
 * an availability although its layer is off. Both tests set up the real map entities store; the
 * first mounts a component that only runs `useAutomaticLayers`.
 */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { afterEach, beforeEach, expect, onTestFinished, test } from 'vitest'
import { nextTick } from 'vue'
import { on } from '../../../base/events'
import { DAY, HOUR } from '../../../base/time/time-zone'
import { useMapEntities } from '../../../data/app/map-entities-store'
import { LocationAvailabilityService } from '../../../data/availability/location-availability-service'
import { useSearch } from '../../../data/search/search-store'
import { useAutomaticLayers } from './use-layer-toggles'

enableAutoUnmount(afterEach)
// A new store for each test, so that no layers or filters carry over.
beforeEach(() => void setActivePinia(createPinia()))

test.each([
  { available: false, before: 'air', after: 'air', toggled: [] },
  { available: false, before: 'neighborhoods', after: 'air', toggled: ['air'] },
  { available: true, before: 'air', after: 'neighborhoods', toggled: ['neighborhoods'] },
  { available: true, before: 'neighborhoods', after: 'neighborhoods', toggled: [] },
] as const)(
  'when neighborhoods availability changes to $available, the visible layer goes from $before to $after',
  async ({ available, before, after, toggled }) => {
    const mapEntities = useMapEntities()
    // Availability starts as the opposite of the tested value, because the watcher reacts only to
    // a change.
    mapEntities.initialize({
      air: { visible: before === 'air' },
      neighborhoods: { visible: before === 'neighborhoods', available: !available },
    })
    const tracked: unknown[] = []
    // `on` returns its unsubscribe function, which is run when the test ends.
    onTestFinished(on('tracker.trackEvent', ({ properties }) => tracked.push(properties?.layer)))
    // The availability watcher is created in `onMounted`, so calling the composable without
    // mounting would not do.
    mount({ setup: useAutomaticLayers, render: () => null })

    mapEntities.initialize({ neighborhoods: { available } })
    // Watchers run asynchronously, before the next tick resolves.
    await nextTick()

    expect((['air', 'neighborhoods'] as const).filter(layer => mapEntities.layers[layer].visible)).toEqual([after])
    expect(tracked).toEqual(toggled)
  },
)

test('with the desk layer off, a desk has an availability only while a future day is selected', () => {
  useMapEntities().initialize({ desks: { enabled: true, visible: false } })
  const desk = { isBookable: true, availability: { status: 'free' } } as const
  const getLocationType = () => LocationAvailabilityService.getPrioritizedLocationAvailability({ desk }).locationType
  expect(getLocationType()).toBeNull()

  // Two days, since the date below is in UTC and can be a day behind the local one; one day ahead
  // might still be today.
  const startTime = Date.now() + 2 * DAY
  const startDate = new Date(startTime).toISOString().slice(0, 10)
  useSearch().updateFutureFilters({ startDate, startTime, endTime: startTime + HOUR, coworkers: [] })
  expect(getLocationType()).toBe('desk')
})
