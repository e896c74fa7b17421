/*
 * Defines two work order cards that share one implementation and differ only in their form
 * configuration. Reading a card returns that configuration as its content. Changing it checks the
 * submitted body against the same configuration, then answers with an HTTP error, a simulated
 * failure or a new work order number.
 */
import type { HomeCard, WorkOrderForm, WorkOrderResult } from '../../src/base/records/cards'
import type { Id } from '../../src/base/records/common'
import { CHOICES } from '../account/work-requests'
import { throwHttpError } from '../middleware/error-response'
import type { CardSource } from './card'

/**
 * Both cards pass this function to world.of. The length of the list that they get back supplies
 * the order numbers.
 */
const createSummaries = (): unknown[] => []

/**
 * The minimum applies to the trimmed text and the maximum to the raw text. Spaces alone fail a
 * minimum of 1, yet they count towards the limit of 100 or 500.
 */
const isText = (value: unknown, min: number, max = Infinity) =>
  typeof value === 'string' && value.trim().length >= min && value.length <= max
const isPhoto = (value: unknown) => typeof value === 'string' && value.startsWith('data:')

/** Validates a work order's body against the form's configuration. Returns one boolean per field, true if valid. */
function checkMembers(id: Id, form: WorkOrderForm, body: Record<string, unknown>) {
  // The wider type allows lookups with whatever text the request contains. The optional chaining
  // below then gives undefined for an unknown type, which makes the category invalid instead of
  // throwing.
  const choices: Record<string, Record<string, Record<string, string>>> = CHOICES
  const groups = choices[String(body.type)]?.[String(body.category)]
  const group = groups?.[String(body.subcategory)]
  const { images } = body
  // The form decides how strict some fields are. For harborService, floor and detailed_description
  // may be blank but must still be strings, and images must be an empty array, because leaving it
  // out is invalid too.
  return {
    id: body.id === id,
    onBehalfOf: isText(body.onBehalfOf, 0),
    category: groups !== undefined,
    subcategory: form.useDbBuildingOptions ? group !== undefined : body.subcategory === '',
    assignment_group: body.assignment_group === group,
    summary: isText(body.summary, 1, 100),
    detailed_description: isText(body.detailed_description, form.spaceDescription === 'no' ? 1 : 0, 500),
    images: Array.isArray(images) && images.length <= (form.allowImages ? 5 : 0) && images.every(isPhoto),
    anonymous: typeof body.anonymous === 'boolean',
    propertyName: (form.buildingOptions.length ? form.buildingOptions : ['']).includes(String(body.propertyName)),
    floor: isText(body.floor, form.floor === 'yes' ? 1 : 0),
  }
}

/** A work order card, on which users report faults. The summary "fail" makes a request fail. */
function serviceCard(id: Id, form: WorkOrderForm): CardSource {
  const toCard = (content: WorkOrderForm | WorkOrderResult): HomeCard => ({
    id,
    name: 'Service',
    order: 6.3,
    kind: 'WORK_ORDER',
    content,
  })
  return {
    id,
    read: () => toCard(form),
    change({ world }, body) {
      // Collects the names of the invalid fields, so the 400 response lists all of them at once.
      // This check runs first, so the summary "fail" has its effect only in an otherwise valid
      // order.
      const invalid = Object.entries(checkMembers(id, form, body)).flatMap(([name, isValid]) => (isValid ? [] : name))
      if (invalid.length) throwHttpError(400, invalid.join(', '))
      // Returns before the summary is stored, so a simulated failure uses up no number.
      if (body.summary === 'fail') return toCard({ workOrderId: '', errorCode: 'EMAIL_NOT_SENT' })
      // push returns the new length, so the first order in an empty list becomes WO-1001.
      const count = world.of(createSummaries).push(body.summary)
      return toCard({ workOrderId: `WO-${1000 + count}`, errorCode: 'NONE' })
    },
  }
}

/**
 * The request types come from CHOICES, the same table that checkMembers uses for its lookups, so
 * the form and the check stay in step.
 */
export const service = serviceCard('card-work', {
  client: 'any',
  useDbBuildingOptions: false,
  requestTypes: Object.entries(CHOICES).map(([name, categories]) => ({ name, categories: Object.keys(categories) })),
  buildingOptions: [],
  floor: 'yes',
  spaceDescription: 'no',
  allowImages: true,
  allowAnonymous: true,
})

/** Asks for a property, a space and a subcategory, and takes no photos. */
export const harborService = serviceCard('card-work-bay', {
  client: 'harbor',
  useDbBuildingOptions: true,
  requestTypes: [],
  buildingOptions: ['Harbor Point', 'Harbor Point Garage'],
  floor: 'no',
  spaceDescription: 'yes',
  allowImages: false,
  allowAnonymous: true,
})
