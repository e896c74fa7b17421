/*
 * Checks the accessible label of the weather component for combinations of city, temperature and
 * unit. A fresh Pinia, the faked reply and the filled stores come first, so that the component
 * mounts with its data present.
 */
import { shallowMount } from '@vue/test-utils'
import { createPinia, setActivePinia } from 'pinia'
import { expect, test } from 'vitest'
import { fakeServer } from '../../base/fake-server'
import type { TemperatureUnit } from '../../base/records/session'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { useWeather } from '../../data/weather/weather-store'
import CurrentWeather from './current-weather.vue'

// The server sends °F: 72 becomes (72 - 32) × 5 / 9 = 22.2, read as 22. The row with 0 proves that
// zero is not taken for a missing temperature.
test.each<[city: string, temp: number | undefined, unit: TemperatureUnit, spoken: string | undefined]>([
  ['Berlin', 72, 'C', 'Berlin, 22°C degrees Celsius'],
  ['Berlin', 0, 'F', 'Berlin, 0°F degrees Fahrenheit'],
  ['Berlin', undefined, 'F', undefined],
  ['', 72, 'F', undefined],
])('for city "%s" at %s °F with unit °%s, the accessible label is %s', async (city, temp, unit, spoken) => {
  setActivePinia(createPinia())
  fakeServer({ 'GET /building/b1/weather/': { current: { icon: 'hail', temp } } })
  useCurrentBuilding().replace({ city })
  useUserInfo().updateTemperatureUnit(unit)
  await useWeather().fetch('b1')
  const weather = shallowMount(CurrentWeather, { props: { usage: 'homepage' } })
  // `get` throws when nothing matches, so `exists` goes first and yields the false that stands for
  // no label.
  expect(weather.find('[role=img]').exists() && weather.get('[role=img]').attributes('aria-label')).toBe(
    spoken ?? false,
  )
})
