/*
 * Connects the form's answers to its steps, validation and server lookups. `answer` changes the
 * reactive answers, which rebuilds `steps`; `validate` then checks the current step, and
 * `toRequest` produces the body to send. The caller moves `stepIndex`, and the watchers respond by
 * loading data and clearing old errors.
 */
import { computed, reactive, ref, watch } from 'vue'
import type { HomeCard } from '../../../base/records/cards'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { emptyAnswers, readFormContent, setAnswer, toWorkOrderCardRequest, type Answers } from './facility-form'
import { getSteps, validateStep, type FieldErrors } from './form-steps'
import { fetchRequestData, fetchUserList } from './lookups-api'
import { useLookup } from './use-lookup'

const REQUESTOR_STEP = 0
const DETAILS_STEP = 1

/** The form's answers, steps and server lookups. Created each time the form opens. */
export function useFacilityForm(card: HomeCard) {
  const content = readFormContent(card)
  const building = useCurrentBuilding()
  const answers = reactive(emptyAnswers())
  const errors = ref<FieldErrors>({})
  const stepIndex = ref(REQUESTOR_STEP)

  // The building is read when a load starts, not when the form is created.
  const users = useLookup(() =>
    fetchUserList(building.data.shortname, content.useDbBuildingOptions ? content.client : 'any'),
  )
  const requestData = useLookup(() => fetchRequestData(building.data.shortname, content.client))
  // A failed user lookup counts only while the user asks for someone else, since no other question
  // needs the list.
  const hasLookupFailed = computed(() =>
    stepIndex.value === REQUESTOR_STEP
      ? answers.isForSomeoneElse && users.hasFailed
      : stepIndex.value === DETAILS_STEP && requestData.hasFailed,
  )

  /** Also repeats a failed lookup when the user returns to the question that needs it. */
  function loadLookups() {
    // Request data is already fetched on the first step, to be ready for the selects on the
    // second. The promises can be ignored because `load` catches its own failures.
    if (stepIndex.value === REQUESTOR_STEP) void users.load()
    if (stepIndex.value <= DETAILS_STEP && content.useDbBuildingOptions) void requestData.load()
  }
  // Without `immediate`, nothing would load until the user changed a step or the requestor.
  watch([stepIndex, () => answers.isForSomeoneElse], loadLookups, { immediate: true })
  watch(stepIndex, () => (errors.value = {}))

  const steps = computed(() =>
    getSteps({
      content,
      answers,
      floors: building.floors.map(({ name }) => name),
      users: users.data,
      requestData: requestData.data,
    }),
  )

  function answer(key: keyof Answers, value: unknown) {
    setAnswer(answers, key, value)
    // Removes only this field's message; the others stay until the next validation or change of
    // step.
    delete errors.value[key]
  }

  /** Shows the current step's errors, and returns whether it has none. */
  function validate() {
    errors.value = validateStep(steps.value[stepIndex.value]!, answers)
    return Object.keys(errors.value).length === 0
  }

  const toRequest = () => toWorkOrderCardRequest(answers, requestData.data)

  return { steps, stepIndex, answers, errors, hasLookupFailed, answer, validate, toRequest }
}
