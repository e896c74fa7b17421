/*
 * Maps the kind of a building card to the component that renders it and to a fallback label. The
 * deck asks `kindOf` first, and `findKindByComponent` only if that finds nothing. Components are
 * loaded on demand: the server cards share one module, so the first of them to render fetches the
 * code for the others.
 */
import { defineAsyncComponent, type Component } from 'vue'
import type { HomeCard } from '../../base/records/cards'
import PlaceholderCard from './placeholder-card.vue'
import { retriable } from './retriable'
import type { serverCards } from './server-cards'
import { texts } from './texts'

interface CardKind {
  /** A card whose kind is not listed here is rendered with this component if it has this component name. */
  componentName: string
  component: Component
  /** The label of a card whose content has no title. */
  label: string
}

const loadHtmlCard = () => import('./html-card/html-card.vue')

/**
 * Hands out the server cards only after `sanitizerLoaded` resolves, so none of them renders before
 * that. If that promise rejects, loading the card fails as well.
 */
export async function loadServerCards() {
  const { serverCards, sanitizerLoaded } = await import('./server-cards')
  await sanitizerLoaded
  return serverCards
}

/**
 * A delay of 0 shows the placeholder at once, where Vue would by default wait 200 ms and leave a
 * gap in the deck.
 */
const lazyCard = (loader: () => Promise<Component>) =>
  defineAsyncComponent({ loader: retriable(loader), loadingComponent: PlaceholderCard, delay: 0 })
/**
 * `serverCards` is imported above as a type only, so the name is checked at build time without
 * loading the module early.
 */
const serverCard = (name: keyof typeof serverCards) => lazyCard(async () => (await loadServerCards())[name])

/** The component for each kind of building card. */
const homeCardKinds: Partial<Record<HomeCard['kind'], CardKind>> = {
  html: {
    componentName: 'html-card',
    component: lazyCard(loadHtmlCard),
    label: texts.htmlCard,
  },
  LOCKERS: { componentName: 'locker-card', component: serverCard('LockerCard'), label: texts.lockerCard },
  MEETINGS: { componentName: 'meetings-card', component: serverCard('MeetingsCard'), label: texts.meetingsCard },
  TRANSIT: { componentName: 'transit-card', component: serverCard('TransitCard'), label: texts.transitCard },
  TABLE_TRAINS: {
    componentName: 'transit-legacy-card',
    component: serverCard('TransitLegacyCard'),
    label: texts.transitLegacyCard,
  },
  TABLE_GENERIC: {
    componentName: 'table-generic-card',
    component: serverCard('TableGenericCard'),
    label: texts.tableGenericCard,
  },
  MENU: { componentName: 'table-menu-card', component: serverCard('TableMenuCard'), label: texts.tableMenuCard },
  HERO_PARKING: {
    componentName: 'hero-parking-card',
    component: serverCard('HeroParkingCard'),
    label: texts.heroParkingCard,
  },
  NEW_PARK: { componentName: 'parking-card', component: serverCard('ParkingCard'), label: texts.parkingCard },
  ELEVATOR: { componentName: 'elevator-card', component: serverCard('ElevatorCard'), label: texts.elevatorCard },
  YAMMER: { componentName: 'yammer-card', component: serverCard('YammerCard'), label: texts.yammerCard },
  PELLAMY: { componentName: 'pellamy-card', component: serverCard('PellamyCard'), label: texts.pellamyCard },
  WORKDOTCOM: {
    componentName: 'work-dot-com-card',
    component: defineAsyncComponent(retriable(() => import('../../workdotcom/card/work-dot-com-card.vue'))),
    label: texts.workDotComCard,
  },
  WORK_ORDER: {
    componentName: 'work-request-card',
    component: serverCard('WorkRequestCard'),
    label: texts.workRequestCard,
  },
  TOBRA: { componentName: 'tobra-card', component: serverCard('TobraCard'), label: texts.tobraCard },
}

export function kindOf({ template_kind, kind }: HomeCard): CardKind | undefined {
  // The template kind wins if both are set: a card with kind `MENU` and template kind `html` is an
  // HTML card.
  const key = template_kind || kind
  // The own-property check matters for a kind such as `constructor`, for which a plain lookup
  // would return a function inherited from `Object.prototype`.
  return Object.hasOwn(homeCardKinds, key) ? homeCardKinds[key] : undefined
}

/**
 * An undefined name matches nothing, because each listed kind has a component name.
 */
export const findKindByComponent = (name: string | undefined) =>
  Object.values(homeCardKinds).find(({ componentName }) => componentName === name)
