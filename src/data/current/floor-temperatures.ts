import { shallowRef, watch } from 'vue'
import { anyRecord, parseReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import { createRequestGuard } from '../../base/request-guard'
import { Poller } from '../../base/poller'
import type { Id } from '../../base/records/common'
import { trackHttpError } from '../app/transform-http-error'
import { useCurrentLocation } from '../location/current-location-store'

type Temperatures = Readonly<Record<Id, number>>

const PERIOD = 7 * 60 * 1000
/** Just short of the period, so that the next question does not meet the last answer. */
const KEPT = PERIOD - 1000

/** How warm the air zones of the floor on show are, in °F; each floor is asked for once in seven minutes. */
export function createFloorTemperatures() {
  const temperatures = shallowRef<Temperatures>()
  const answers = new Map<string, { asked: number; answer: Promise<Temperatures> }>()
  const beginRequest = createRequestGuard()

  function ask(path: string): Promise<Temperatures> {
    const known = answers.get(path)
    if (known && Date.now() - known.asked < KEPT) return known.answer
    const answer = request('host', 'GET', path).then(reply => parseReply<Temperatures>(anyRecord, reply))
    answers.set(path, { asked: Date.now(), answer })
    answer.catch(() => answers.delete(path))
    return answer
  }

  async function refresh() {
    const { building, floorName } = useCurrentLocation().currentLocation
    if (!building || !floorName) return
    const isNewest = beginRequest()
    const [short, floor] = [building.shortname, floorName].map(encodeURIComponent)
    try {
      const reply = await ask(`/building/${short}/floor/${floor}/temperatures/`)
      if (isNewest()) temperatures.value = reply
    } catch (error) {
      trackHttpError('Temperature Fetch Error', error)
    }
  }

  const poller = new Poller(refresh, () => PERIOD)
  watch(
    () => useCurrentLocation().currentLocation.floorId,
    () => poller.running && void refresh(),
  )
  return { temperatures, startPolling: () => void poller.restart() }
}
