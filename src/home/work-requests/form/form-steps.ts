/*
 * Describes the form's pages as plain data and validates them. `getSteps` combines configuration,
 * answers and lookup results, and the step functions assemble their questions from small field
 * builders. Nothing is stored here, so the steps must be built again after an answer changes.
 * `validateStep` needs a step built from the same answers, because limits and the presence of
 * questions depend on them.
 */
import { t } from '../../../base/translator'
import type { FieldProps } from '../../../kit/forms/field-props'
import { validateRequired } from '../../../kit/forms/validation'
import { getChoices, spaceLine, type Answers, type FormContent } from './facility-form'
import type { ListedUser, RequestData } from './lookups-api'
import { texts } from './texts'

/** In MB. */
const MAX_FILE_SIZE = 1.6
const MAX_PHOTOS = 5
const MAX_SHORT_TEXT = 100
const MAX_DESCRIPTION = 500

/** One question. All members but `key` and `type` are props of the type's component. */
export interface Field extends Omit<FieldProps, 'label'> {
  /**
   * Also the index under which `validateStep` reads the answer and stores its error.
   */
  key: keyof Answers
  type: 'requestor' | 'user' | 'select' | 'text' | 'photos' | 'checkbox'
  label?: string | { addPhotoLabel: string; takePhotoLabel: string }
  /**
   * Counts characters for a text but pictures for the photos field. `validateStep` applies it to
   * string answers only.
   */
  maxLength?: number
  [prop: string]: unknown
}

export interface Step {
  title: string
  description: string
  optional?: boolean
  fields: Field[]
}

export type FieldErrors = Partial<Record<keyof Answers, string>>

interface FormState {
  content: FormContent
  answers: Answers
  floors: string[]
  /**
   * Undefined until the lookup has succeeded; the steps can be built without it.
   */
  users?: ListedUser[] | undefined
  requestData?: RequestData | undefined
}

/**
 * The option's text serves as its value too, so answers hold the same strings that `getChoices`
 * uses as keys.
 */
const select = (key: keyof Answers, name: string, label: string, placeholder: string, options: string[]): Field => ({
  key,
  type: 'select',
  id: name,
  name,
  label: t(label),
  placeholder: t(placeholder),
  options: options.map(option => ({ name: option, val: option })),
  required: true,
})

const shortText = (key: keyof Answers, label: string, required: boolean): Field => ({
  key,
  type: 'text',
  label: t(label),
  required,
  rows: 2,
  maxLength: MAX_SHORT_TEXT,
})

/**
 * Shared by two steps, so that the checkbox appears on the form's last page whether or not there
 * is a photos step.
 */
const anonymity = (): Field => ({
  key: 'anonymous',
  type: 'checkbox',
  id: 'anonymously',
  name: 'anonymously',
  label: t(texts.anonymously),
})

/**
 * Only a literal false is dropped, so conditions must be real booleans. That is why callers write
 * `buildingOptions.length > 0`: a bare 0 would pass the filter.
 */
const step = (title: string, fields: (Field | false)[]): Step => ({
  title: t(title),
  description: t(texts.requiredStepDescription),
  fields: fields.filter(field => field !== false),
})

/**
 * The two settings have opposite defaults: the floor is asked only on an exact 'yes', the space
 * unless there is an exact 'no'. An empty configuration therefore shows the space and hides the
 * floor.
 */
function requestorStep({ content, answers, floors, users }: FormState) {
  const { buildingOptions } = content
  return step(texts.requestorStepTitle, [
    { key: 'isForSomeoneElse', type: 'requestor' },
    answers.isForSomeoneElse && { key: 'onBehalfOf', type: 'user', label: t(texts.onBehalfOf), required: true, users },
    buildingOptions.length > 0 &&
      select('propertyName', 'sub-buildings', texts.building, texts.selectBuildingPlaceholder, buildingOptions),
    content.floor === 'yes' && select('floor', 'floor', texts.floor, texts.floor, floors),
    content.spaceDescription !== 'no' && shortText('space', texts.space, false),
  ])
}

/**
 * Category and subcategory are disabled until the answer above them is chosen, but they stay
 * required, so validation reports them as well while they are empty.
 */
function detailsStep({ content, answers, requestData }: FormState) {
  const { types, categories, subcategories } = getChoices(content, answers, requestData)
  return step(texts.detailsStepTitle, [
    {
      ...select('type', 'request-type', texts.requestType, texts.requestTypePlaceholder, types),
      srInstructions: t(texts.typeSrInstructions, {
        labelOne: t(texts.requestType),
        labelTwo: t(texts.requestCategory),
      }),
    },
    {
      ...select('category', 'category', texts.requestCategory, texts.requestCategoryPlaceholder, categories),
      disabled: !answers.type,
    },
    content.useDbBuildingOptions && {
      ...select(
        'subcategory',
        'subcategory',
        texts.requestSubcategory,
        texts.requestSubcategoryPlaceholder,
        subcategories,
      ),
      disabled: !answers.category,
    },
  ])
}

/**
 * The description becomes mandatory when the space question is left out. Its limit is 500 minus
 * the length of the space line, which is sent in the same member; a blank space leaves the full
 * 500.
 */
function summaryStep({ content, answers }: FormState) {
  return step(texts.summaryStepTitle, [
    shortText('summary', texts.summary, true),
    {
      key: 'description',
      type: 'text',
      label: t(texts.description),
      required: content.spaceDescription === 'no',
      rows: 6,
      maxLength: MAX_DESCRIPTION - spaceLine(answers.space).length,
    },
    content.allowAnonymous && !content.allowImages && anonymity(),
  ])
}

function photosStep({ content }: FormState): Step {
  const photos: Field = {
    key: 'photos',
    type: 'photos',
    name: 'media-gallery',
    label: { addPhotoLabel: t(texts.addPhoto), takePhotoLabel: t(texts.takePhoto) },
    maxLength: MAX_PHOTOS,
    maxFileSize: MAX_FILE_SIZE,
  }
  // `description` must follow the spread, to replace the text about required fields that `step`
  // sets.
  return {
    ...step(texts.photosStepTitle, [photos, content.allowAnonymous && anonymity()]),
    description: t(texts.stepPhotosDescription, { maxFileSize: MAX_FILE_SIZE.toLocaleString() }),
    optional: true,
  }
}

/** The form's steps with translated texts. The questions depend on the card's content and on the answers so far. */
export function getSteps(state: FormState): Step[] {
  // The order is relied on elsewhere: `useFacilityForm` addresses the first two steps by index.
  // The photos step goes last, so it shifts no other.
  const steps = [requestorStep(state), detailsStep(state), summaryStep(state)]
  return state.content.allowImages ? [...steps, photosStep(state)] : steps
}

/** The message for each of the step's fields whose answer is missing or too long. */
export function validateStep({ fields }: Step, answers: Answers): FieldErrors {
  // An empty result means that the step is complete. A field gets one message at most, and a
  // missing answer takes precedence over a length error. Fields without a limit fall back to
  // Infinity and cannot be too long.
  const errors: FieldErrors = {}
  for (const { key, label, required, maxLength = Infinity } of fields) {
    const value = answers[key]
    if (required && !validateRequired(value)) errors[key] = t(texts.requiredField, { field: label })
    // The description's limit shrinks when the user goes back and extends the space description.
    else if (typeof value === 'string' && value.length > maxLength)
      errors[key] = t(texts.fieldTooLong, { field: label })
  }
  return errors
}
