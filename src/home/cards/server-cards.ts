import { cleanMarkup } from '../../kit/text/clean-markup'
import WorkRequestCard from '../work-requests/form/work-request-card.vue'
import ElevatorCard from './lift/elevator-card.vue'
import LockerCard from './lockers/locker-card.vue'
import MeetingsCard from './meetings/meetings-card.vue'
import TableMenuCard from './menu/table-menu-card.vue'
import HeroParkingCard from './parking/hero-parking-card.vue'
import ParkingCard from './parking/parking-card.vue'
import PellamyCard from './posts/pellamy-card.vue'
import YammerCard from './posts/yammer-card.vue'
import TableGenericCard from './table/table-generic-card.vue'
import TobraCard from './tobra/tobra-card.vue'
import TransitCard from './transit/transit-card.vue'
import TransitLegacyCard from './transit/transit-legacy-card.vue'

/** The components of the server's card kinds, which load together as one chunk. */
export const serverCards = {
  ElevatorCard,
  HeroParkingCard,
  LockerCard,
  MeetingsCard,
  ParkingCard,
  PellamyCard,
  TableGenericCard,
  TableMenuCard,
  TobraCard,
  TransitCard,
  TransitLegacyCard,
  WorkRequestCard,
  YammerCard,
}

/** Resolves once the HTML sanitizer has loaded. A card rendered earlier would grow when its markup appears. */
export const sanitizerLoaded = cleanMarkup('')
