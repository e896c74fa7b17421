/*
 * Parses a card's content into the form's configuration, defines the answers and turns them into a
 * request body. Answers start from `emptyAnswers`, change through `setAnswer` so that dependent
 * ones are cleared, and leave through `toWorkOrderCardRequest`. The options for type and category
 * come from the card itself or from looked-up request data, depending on `useDbBuildingOptions`.
 */
import { string, type InferOutput } from 'valibot'
import { listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import { isOn, recordOf, text } from '../../../kit/cards/card-content'
import type { Photo } from '../../../kit/forms/photos'
import type { ListedUser, RequestData } from './lookups-api'
import { texts } from './texts'

const content = recordOf({
  client: text,
  useDbBuildingOptions: isOn,
  requestTypes: listOf(recordOf({ name: text, categories: listOf(string()) })),
  buildingOptions: listOf(string()),
  floor: text,
  spaceDescription: text,
  allowImages: isOn,
  allowAnonymous: isOn,
  workOrderId: text,
  errorCode: text,
})

/** The form's configuration. The response to a submission also holds the outcome. */
export type FormContent = InferOutput<typeof content>
export const readFormContent = (card: HomeCard): FormContent => parseReply(content, card.content)

/**
 * A function, so that no two forms share an object or its photos array. The casts matter because
 * `Answers` is derived from the result.
 */
export const emptyAnswers = () => ({
  isForSomeoneElse: false,
  onBehalfOf: undefined as ListedUser | undefined,
  propertyName: '',
  floor: '',
  space: '',
  type: '',
  category: '',
  subcategory: '',
  summary: '',
  description: '',
  photos: [] as Photo[],
  anonymous: false,
})
export type Answers = ReturnType<typeof emptyAnswers>

/** For each answer, the dependent answers to reset when it changes. */
const dependentAnswers: Partial<Record<keyof Answers, Partial<Answers>>> = {
  isForSomeoneElse: { onBehalfOf: undefined },
  type: { category: '', subcategory: '' },
  category: { subcategory: '' },
}

export function setAnswer(answers: Answers, key: keyof Answers, value: unknown) {
  // The dependent resets are applied even if the new value equals the old one. Choosing the type
  // Cleaning after Printer and Jam leaves category and subcategory empty. For a key without
  // dependents, `Object.assign` skips the undefined source.
  Object.assign(answers, { [key]: value }, dependentAnswers[key])
}

/**
 * The default turns a branch that is not loaded or not found into an empty list of options.
 */
const sortedKeys = (record: object = {}) => Object.keys(record).sort()

/** The options of the three dependent selects. */
export function getChoices(content: FormContent, { type, category }: Answers, requestData?: RequestData) {
  if (content.useDbBuildingOptions) {
    const types = requestData?.types
    return {
      types: sortedKeys(types),
      categories: sortedKeys(types?.[type]),
      subcategories: sortedKeys(types?.[type]?.[category]),
    }
  }
  return {
    types: content.requestTypes.map(({ name }) => name),
    categories: content.requestTypes.find(({ name }) => name === type)?.categories ?? [],
    subcategories: [],
  }
}

/** The request has no member for the space description, so it becomes the first line of the detailed description. */
export const spaceLine = (space: string) =>
  space.trim() ? `${texts.space}: ${space.trim().replace(/\s+/g, ' ')}\n` : ''

/** The body of the card update, without the card's id. */
export function toWorkOrderCardRequest(answers: Answers, requestData?: RequestData) {
  // `space` carries the looked-up location, while the user's own space text goes into
  // `detailed_description`. The assignment group stays undefined unless type, category and
  // subcategory lead to an entry in the request data.
  const { onBehalfOf, type, category, subcategory, summary, anonymous, propertyName, floor } = answers
  return {
    onBehalfOf: onBehalfOf ? JSON.stringify(onBehalfOf) : '',
    space: requestData?.location,
    type,
    category,
    subcategory,
    assignment_group: requestData?.types[type]?.[category]?.[subcategory],
    summary,
    detailed_description: spaceLine(answers.space) + answers.description,
    images: answers.photos.map(({ data }) => data),
    anonymous,
    propertyName,
    floor,
  }
}

const errorTexts: Record<string, string> = {
  NO_BUILDING_CONFIG: texts.errorNoBuildingConfig,
  EMAIL_NOT_SENT: texts.errorEmailNotSent,
}

/**
 * The success code NONE would also read as an unknown error, so callers must test for it first.
 */
export const errorTextFor = (errorCode = '') => errorTexts[errorCode.toUpperCase()] ?? texts.errorUnknown
