import { locations } from '../../demo/seed/locations.ts'
import { normalizeLocationData, toVerboseLocations } from '../../src/data/buildings/location-data.ts'
import { readBuildings } from '../../src/data/buildings/location-data-api.ts'

const LIMIT = 30
const RUNS = 9

const floors = locations.flatMap(building => building.floors.filter(floor => floor.locations.air))
const campus = { ...locations[0]!, floors: Array.from({ length: 30 }, (_, i) => floors[i % floors.length]!) }
const answer = JSON.stringify({ buildings: [campus] })

/** From the server's answer to everything that screens look up. */
function measure(): number {
  const reply: unknown = JSON.parse(answer)
  const start = performance.now()
  readBuildings(reply)
    .map(building => normalizeLocationData(building, false))
    .flatMap(toVerboseLocations)
  return performance.now() - start
}

const durations = Array.from({ length: RUNS }, measure).sort((a, b) => a - b)
const middle = durations[Math.floor(RUNS / 2)]!
console.log(`Location data of 30 floors: ${middle.toFixed(1)} ms, at most ${LIMIT}`)
if (middle > LIMIT) process.exitCode = 1
