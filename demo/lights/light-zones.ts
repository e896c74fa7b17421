import type { Lighting } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import { zones } from '../seed/locations'

const names = (...list: string[]) => list.map((name, i) => ({ id: i + 1, name }))

const DIMMER: Lighting = {
  disabled: false,
  type: 'dim',
  levels: [
    { id: 100, name: 'high' },
    { id: 75, name: 'medium' },
    { id: 30, name: 'low' },
    { id: 0, name: 'off' },
  ],
  scenes: names('Meeting', 'Screen', 'Evening'),
  test_enabled: true,
  shades_enabled: true,
}

/** Floor 3 of Birch House has one light zone for each special case; all other zones have a dimmer. Null: no lights. */
const SPECIAL: Record<Id, Lighting | null> = {
  'zl-hq-3-2': {
    ...DIMMER,
    type: 'lmh',
    levels: [
      { id: 3, name: 'high' },
      { id: 2, name: 'medium' },
      { id: 1, name: 'low' },
      { id: 0, name: 'off' },
    ],
  },
  'zl-hq-3-3': {
    ...DIMMER,
    levels: ['highest', 'high', 'medium', 'low', 'lowest', 'off'].map((name, i) => ({ id: 100 - 20 * i, name })),
    scenes: names('Meeting', 'Screen', 'Evening', 'Focus', 'Lunch', 'Video', 'Cleaning', 'Night'),
  },
  'zl-hq-3-4': { disabled: false, levels: [], scenes: [], test_enabled: false, shades_enabled: true },
  'zl-hq-3-6': { ...DIMMER, disabled: true },
  'zl-hq-3-7': null,
}
export const AFTER_HOURS_ONLY = 'zl-hq-3-5'
/** The shades of this zone report a weather alarm every other minute. */
export const WINDY = 'zl-hq-3-4'
export const FAILING_ZONE = 'zl-hq-3-8'

/** The lighting capabilities of a zone, or null if it has no lights. */
export function lightingOf(zoneId: Id | undefined): Lighting | null {
  if (zones.get(zoneId ?? '')?.mode !== 'light') return null
  const special = SPECIAL[zoneId ?? '']
  return special === undefined ? DIMMER : special
}
