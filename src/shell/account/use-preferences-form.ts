import { computed, ref, shallowRef, watch } from 'vue'
import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { getPreferences, mergeWeekdays, savePreferences } from '../../data/user/preferences'
import { usePreferences } from '../../data/user/preferences-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { hideToasts } from '../../kit/toasts/hide-toasts'
import { preferencesTexts as texts } from './texts'

/** Id of the toast that is shown when saving fails. */
const SAVE_FAILED_TOAST = 'savePreferencesFailed'

/** Form state for the preferences that coworkers can see: the stored values plus unsaved edits. */
export function usePreferencesForm() {
  const preferences = usePreferences()
  const stored = computed(() => {
    const { workspaceShared, ehsResponder, firstAidAssistant, weeklyPreference } = preferences.data
    return {
      workspaceShared: workspaceShared ?? false,
      ehsResponder: ehsResponder ?? false,
      firstAidAssistant: firstAidAssistant ?? false,
      weeklyPreference: [...weeklyPreference].sort(),
    }
  })
  type Shown = typeof stored.value

  /** Holds only the edited fields, so that untouched fields keep following the server. */
  const changes = shallowRef<Partial<Shown>>({})
  const shown = computed(() => ({ ...stored.value, ...changes.value }))
  const saving = ref(false)
  function change(edits: Partial<Shown>) {
    const differing = Object.entries({ ...changes.value, ...edits }).filter(
      // Keep every edit during a save, because the stored values are about to change.
      ([name, value]) => saving.value || String(value) !== String(stored.value[name as keyof Shown]),
    )
    changes.value = Object.fromEntries(differing)
  }

  const loading = ref(false)
  const loaded = ref(false)
  const hasFailed = ref(false)
  async function load() {
    loading.value = true
    loaded.value = await getPreferences().then(
      () => true,
      () => false,
    )
    loading.value = false
    hasFailed.value = !loaded.value
  }
  watch(
    () => useUserInfo().encryptedUserId,
    userId => userId && void load(),
    { immediate: true },
  )

  async function save() {
    saving.value = true
    const submittedDays = shown.value.weeklyPreference
    let previousDays = stored.value.weeklyPreference
    hideToasts([SAVE_FAILED_TOAST])
    try {
      await savePreferences(changes.value)
      previousDays = submittedDays
      const description = t(texts.saved)
      emit('toast.showToast', { id: 'preferences', description, icon: { name: 'confirm' }, duration: 4000 })
    } catch {
      const title = t(texts.failed)
      emit('toast.showToast', { id: SAVE_FAILED_TOAST, title, icon: { name: 'alert' }, style: 'error' })
    } finally {
      saving.value = false
      // The stored days may include changes from another device.
      const { weeklyPreference: days } = changes.value
      change(days ? { weeklyPreference: mergeWeekdays(days, previousDays, stored.value.weeklyPreference) } : {})
    }
  }

  return {
    shown,
    hasBeenEdited: computed(() => Object.keys(changes.value).length > 0),
    change,
    /** Whether this form's own fetch succeeded. An earlier save could overwrite changes made on another device. */
    loaded,
    loading,
    hasFailed,
    load,
    saving,
    save,
  }
}
