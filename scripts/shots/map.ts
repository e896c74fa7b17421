import { pageShot, type Shot } from '../shot'

/** A Monday morning in Berlin. */
const now = '2026-12-21T09:10:00Z'

export const shots: Shot[] = [
  { ...pageShot('map', '/app/location'), now },
  { ...pageShot('map-from-qr-code', '/app/maps/floor/fhq5/~1150_700'), now },
]
