import type { HomeCard } from '../../../base/records/cards'
import { trackCardClick } from '../../../kit/cards/card-analytics'
import { openDialog } from '../../../kit/modals/open-dialog'

/** The number of rows that a list card shows on the home page. */
const PREVIEW_ROWS = 5

export interface ExpandableProps {
  card: HomeCard
  /** True in the card's dialog, which shows all rows. */
  isExpanded?: boolean
}

export const visibleRows = <Row>(rows: Row[], isExpanded: boolean) => (isExpanded ? rows : rows.slice(0, PREVIEW_ROWS))

/** Opens a list card in a dialog. The dialog shows a snapshot of the card, so a refresh does not move its rows. */
export function expandCard(name: 'transit-card' | 'transit-legacy-card' | 'table-generic-card', card: HomeCard) {
  trackCardClick(card, { 'Button Name': 'See More' })
  void openDialog(name, { card, isExpanded: true }, { display: 'wide', closeWithPage: true })
}
