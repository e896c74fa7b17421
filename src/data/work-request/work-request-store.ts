/*
 * Holds the input, configuration and submit state of the work request form. The configuration
 * supplies the tags, the user's edits change them, and `submitForm` sends the selected values.
 * Input is cleared only after the API call resolves, so a failed submit can be repeated as it is.
 */
import { defineStore } from 'pinia'
import { computed, reactive, ref, toRefs } from 'vue'
import type { Id } from '../../base/records/common'
import { submitWorkOrder } from './work-order-api'

export interface WorkRequestTag {
  /**
   * Identifies the tag in `updateTag`, and is what gets submitted.
   */
  value: string
  text: string
  selected: boolean
}

/** The form for reporting a problem in a zone or at a desk. Its state is kept when the user leaves the page. */
export const useWorkRequest = defineStore('workRequest', () => {
  const formData = reactive({
    tags: [] as WorkRequestTag[],
    isAnonymous: false,
    comment: '',
    deskId: null as Id | null,
  })
  const config = reactive({ allowAnonymous: true, requireComment: false })
  const submitPending = ref(false)
  const formSubmitted = ref(false)
  const selectedTags = computed(() => formData.tags.filter(tag => tag.selected).map(tag => tag.value))

  /** Clears the user's input, but keeps the desk and the available tags. */
  function resetForm() {
    // Copies each tag, so the objects passed to `updateFormConfig` are not changed.
    const tags = formData.tags.map(tag => ({ ...tag, selected: false }))
    Object.assign(formData, { tags, comment: '', isAnonymous: false })
  }

  async function submitForm(): Promise<void> {
    submitPending.value = true
    const { comment, isAnonymous, deskId } = formData
    try {
      // Anonymity is combined with the configuration at this point, so a choice made before it was
      // disallowed is sent as false. A rejection skips the reset below and reaches the caller.
      await submitWorkOrder({
        tags: selectedTags.value,
        comment,
        isAnonymous: config.allowAnonymous && isAnonymous,
        deskId,
      })
      formSubmitted.value = true
      resetForm()
    } finally {
      // Runs after failure too; otherwise the form would stay pending.
      submitPending.value = false
    }
  }

  return {
    formData,
    ...toRefs(config),
    submitPending,
    formSubmitted,
    selectedTags,
    resetForm,
    submitForm,
    // A value that matches no tag changes nothing.
    updateTag({ value, selected }: Pick<WorkRequestTag, 'value' | 'selected'>) {
      formData.tags = formData.tags.map(tag => (tag.value === value ? { ...tag, selected } : tag))
    },
    // Replaces the tags together with their selection, but leaves the comment, desk and anonymity
    // choice alone.
    updateFormConfig({ tags, ...changes }: typeof config & { tags: WorkRequestTag[] }) {
      formData.tags = tags
      // Assigns into the reactive object instead of replacing it, because the refs from `toRefs`
      // are bound to this object.
      Object.assign(config, changes)
    },
  }
})
