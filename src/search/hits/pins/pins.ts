import type { Id, XY } from '../../../base/records/common'

export type PinName = 'pin-mydesk' | 'pin-favorite' | 'pin-recent'

/** The "Location Change Method" that analytics gets for a place with this pin. */
export const pinLabels: Record<PinName, string> = {
  'pin-mydesk': 'My Desk',
  'pin-favorite': 'Favorite',
  'pin-recent': 'Recent',
}

type Entry = XY & { locationId: Id }

export interface SavedEntries {
  myDesk: Entry | undefined
  favorites: readonly Entry[]
  recents: readonly Entry[]
}

/** A zone's pin and the coordinates saved with it. Priority: the user's desk, then a favourite, then a recent place. */
export function findPin(zoneId: Id, { myDesk, favorites, recents }: SavedEntries) {
  const kinds = { 'pin-mydesk': myDesk ? [myDesk] : [], 'pin-favorite': favorites, 'pin-recent': recents }
  for (const [name, entries] of Object.entries(kinds)) {
    const entry = entries.find(({ locationId }) => locationId === zoneId)
    if (entry) return { name: name as PinName, coordinates: { x: entry.x, y: entry.y } }
  }
}
