import type { CardContents, HomeCard } from '../../src/base/records/cards'
import { CHOICES } from '../account/work-requests'
import { throwHttpError } from '../middleware/error-response'
import type { CardSource } from './card'

const FORM: CardContents['WORK_ORDER'] = {
  client: 'any',
  useDbBuildingOptions: false,
  requestTypes: Object.entries(CHOICES).map(([name, categories]) => ({ name, categories: Object.keys(categories) })),
  buildingOptions: [],
  floor: 'yes',
  spaceDescription: 'no',
  allowImages: true,
  allowAnonymous: true,
}

const toCard = (result: Partial<CardContents['WORK_ORDER']> = {}): HomeCard => ({
  id: 'card-work',
  name: 'Service',
  order: 6.3,
  kind: 'WORK_ORDER',
  content: { ...FORM, ...result },
})

const createSummaries = (): unknown[] => []

/** The work order card, on which users report faults. */
export const service: CardSource = {
  id: 'card-work',
  read: () => toCard(),
  change({ world }, { type, category, summary }) {
    if (!type || !category || !summary) throwHttpError(400, 'type, category and summary')
    if (summary === 'fail') return toCard({ workOrderId: '', errorCode: 'EMAIL_NOT_SENT' })
    const count = world.of(createSummaries).push(summary)
    return toCard({ workOrderId: `WO-${1000 + count}`, errorCode: 'NONE' })
  },
}
