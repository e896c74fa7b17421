import type { Id, XY } from '../../base/records/common'

export type PinPicture = 'default' | 'confirm' | 'my-desk' | 'booked-desk' | 'favorite' | 'initials'

export interface OwnPlaceFacts {
  /** The desk at the user's position, if any. */
  desk: { id: Id; status: string | undefined } | undefined
  /** How the user has saved their current location. */
  savedAs: 'My Desk' | 'Favorite' | undefined
  /** The ids of the favourite desks and zones. */
  favoriteIds: readonly Id[]
  /** The user's room, or else their zone: the one that the popup saves as a favourite. */
  zoneId: Id | undefined
}

/** The pin's picture while it rests at the user's own place. */
export function getOwnPicture({ desk, savedAs, favoriteIds, zoneId }: OwnPlaceFacts): PinPicture {
  if (desk?.status === 'reserved') return 'booked-desk'
  if (savedAs === 'My Desk') return 'my-desk'
  const isFavorite = favoriteIds.some(id => String(id) === String(desk?.id ?? zoneId))
  return savedAs && isFavorite ? 'favorite' : 'default'
}

export interface PinFacts {
  /** The user's own place, if it is on this floor. */
  own: { at: XY; picture: PinPicture } | undefined
  /** The target of the location change in flight. */
  movingTo: XY | undefined
  /** The place whose popup or drawer is open. */
  open: { at: XY; hasPin: boolean; deskId: Id | undefined } | undefined
  hasBooker: boolean
}

/** Where the location pin stands and what it shows. Undefined while it is hidden. */
export function getLocationPin({ own, movingTo, open, hasBooker }: PinFacts): PinFacts['own'] {
  if (!open?.hasPin) return movingTo ? { at: movingTo, picture: 'default' } : own
  if (hasBooker) return { at: open.at, picture: 'initials' }
  // The selection ring marks an open desk, and the pin would cover the desks behind it.
  if (open.deskId) return undefined
  return { at: open.at, picture: movingTo ? 'default' : 'confirm' }
}
