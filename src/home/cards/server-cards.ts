import { cleanMarkup } from '../../kit/text/clean-markup'
import LockerCard from './lockers/locker-card.vue'

/** The components of the server's card kinds, which load together as one chunk. */
export const serverCards = {
  LockerCard,
}

/** Cards that rendered before the sanitizer has loaded would grow when their markup appears. */
export const sanitizerLoaded = cleanMarkup('')
