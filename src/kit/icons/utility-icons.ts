/*
 * Collects raw SVG strings in one record, keyed by what an icon stands for rather than by its file
 * name: `room` is a door and `amenity` a coffee cup. Callers get markup, not a component, and have
 * to render it themselves. Because the key may be known only at runtime, a bundler has to keep all
 * the entries, unlike the separately exported components in `icons.ts`.
 */
import backArrow from '@tabler/icons/outline/arrow-left.svg?raw'
import building from '@tabler/icons/outline/building.svg?raw'
import reservation from '@tabler/icons/outline/calendar-check.svg?raw'
import noReservation from '@tabler/icons/outline/calendar-off.svg?raw'
import charging from '@tabler/icons/outline/charging-pile.svg?raw'
import check from '@tabler/icons/outline/check.svg?raw'
import left from '@tabler/icons/outline/chevron-left.svg?raw'
import right from '@tabler/icons/outline/chevron-right.svg?raw'
import coffee from '@tabler/icons/outline/coffee.svg?raw'
import desk from '@tabler/icons/outline/desk.svg?raw'
import door from '@tabler/icons/outline/door.svg?raw'
import info from '@tabler/icons/outline/info-circle.svg?raw'
import neighborhood from '@tabler/icons/outline/map-2.svg?raw'
import pin from '@tabler/icons/outline/map-pin.svg?raw'
import map from '@tabler/icons/outline/map.svg?raw'
import parking from '@tabler/icons/outline/parking.svg?raw'
import floor from '@tabler/icons/outline/stack-2.svg?raw'
import train from '@tabler/icons/outline/train.svg?raw'
import coworker from '@tabler/icons/outline/users.svg?raw'
import filters from '@tabler/icons/outline/adjustments-horizontal.svg?raw'
import close from '@tabler/icons/outline/x.svg?raw'

/** Icons that are looked up by name at runtime, for example for a search filter or a type of place or parking lot. */
export const utilityIcons = {
  backArrow,
  'caret-left': left,
  'caret-right': right,
  checkmark: check,
  close,
  filters,
  info,
  map,
  reservation,
  'reservation-none': noReservation,
  trains: train,

  building,
  floor,
  location: pin,
  room: door,
  desk,
  neighborhood,
  amenity: coffee,
  coworker,

  eChargeParking: charging,
  normalParking: parking,
} as const

/**
 * Follows the record's keys, so a new entry widens the union and a misspelled literal does not
 * compile. A plain `string` from elsewhere has to be narrowed before it can be used as a key.
 */
export type UtilityIcon = keyof typeof utilityIcons
