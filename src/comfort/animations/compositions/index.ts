/*
 * Merges the animations of all scenes into one object, keyed by name.
 */
import { comfortable } from './comfortable'
import { coolingAndWarming } from './cooling-and-warming'
import { disagreement } from './disagreement'
import { faults } from './faults'
import { learning } from './learning'
import { nonCooling } from './non-cooling'
import { stills } from './stills'

/**
 * With equal names the later spread would win silently, so names must be unique across the
 * modules.
 */
export const compositions = {
  ...comfortable,
  ...coolingAndWarming,
  ...disagreement,
  ...faults,
  ...learning,
  ...nonCooling,
  ...stills,
}
