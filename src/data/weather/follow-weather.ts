import { watch } from 'vue'
import { Poller } from '../../base/poller'
import { HOUR, MINUTE } from '../../base/time/time-zone'
import { useCurrentBuilding } from '../place/current-building-store'
import { useWeather } from './weather-store'

/** Polls the weather for the user's current building: hourly, or every minute after a failure. */
export function followWeather() {
  const weather = useWeather()
  const buildingId = () => useCurrentBuilding().data.id
  const poller = new Poller(
    () => weather.fetch(buildingId()),
    () => (weather.loaded ? HOUR : MINUTE),
  )
  watch(buildingId, id => {
    weather.clear()
    if (id) void poller.restart()
    else poller.stop()
  })
}
