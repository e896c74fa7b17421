/*
 * Times how long one parsed server reply with 30 floors takes to become location data, and sets a
 * failing exit code when the median of the runs is over the limit.
 */
import { locations } from '../../demo/seed/locations.ts'
import { normalizeLocationData, toVerboseLocations } from '../../src/data/buildings/location-data.ts'
import { readBuildings } from '../../src/data/buildings/location-data-api.ts'

const LIMIT = 30
const RUNS = 9

const floors = locations.flatMap(building => building.floors.filter(floor => floor.locations.air))
/**
 * The index wraps around, so fewer than 30 seed floors still fill the building.
 */
const campus = { ...locations[0]!, floors: Array.from({ length: 30 }, (_, i) => floors[i % floors.length]!) }
const responseBody = JSON.stringify({ buildings: [campus] })

/** Times the conversion of a server response into the location data that screens use, in ms. */
function measure(): number {
  // Each run parses afresh, and before the clock starts, so JSON parsing stays out of the time.
  const reply: unknown = JSON.parse(responseBody)
  const start = performance.now()
  readBuildings(reply)
    .map(building => normalizeLocationData(building, false))
    .flatMap(toVerboseLocations)
  return performance.now() - start
}

const durations = Array.from({ length: RUNS }, measure).sort((a, b) => a - b)
const median = durations[Math.floor(RUNS / 2)]!
console.log(`Location data of 30 floors: ${median.toFixed(1)} ms (limit: ${LIMIT} ms)`)
if (median > LIMIT) process.exitCode = 1
