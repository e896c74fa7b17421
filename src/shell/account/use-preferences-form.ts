import { computed, ref, shallowRef, watch } from 'vue'
import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { getPreferences, savePreferences } from '../../data/user/preferences'
import { usePreferences } from '../../data/user/preferences-store'
import { useUserInfo } from '../../data/user/user-info-store'
import { ACTIONS } from '../../kit/toasts/toast-service'
import { preferencesTexts as texts } from './texts'

/** The toast of a save that the server refused. */
const FAILED = 'savePreferencesFailed'

/** What coworkers see of the user, with the changes that are not saved yet. */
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

  /** Only what differs: whatever the user leaves alone follows the server. */
  const changes = shallowRef<Partial<Shown>>({})
  const saving = ref(false)
  function change(more: Partial<Shown>) {
    const differing = Object.entries({ ...changes.value, ...more }).filter(
      // What is being saved may differ in a moment.
      ([name, value]) => saving.value || String(value) !== String(stored.value[name as keyof Shown]),
    )
    changes.value = Object.fromEntries(differing)
  }

  const loading = ref(false)
  const hasFailed = ref(false)
  async function load() {
    loading.value = true
    await getPreferences().catch(() => {})
    loading.value = false
    hasFailed.value = !preferences.loaded
  }
  watch(
    () => useUserInfo().encryptedUserId,
    userId => userId && void load(),
    { immediate: true },
  )

  async function save() {
    saving.value = true
    emit('toast.hideToast', { id: FAILED, result: { action: ACTIONS.TIMEOUT } })
    try {
      await savePreferences(changes.value)
      const description = t(texts.saved)
      emit('toast.showToast', { id: 'preferences', description, icon: { name: 'confirm' }, duration: 4000 })
    } catch {
      const title = t(texts.failed)
      emit('toast.showToast', { id: FAILED, title, icon: { name: 'alert' }, style: 'error' })
    } finally {
      saving.value = false
      change({})
    }
  }

  return {
    shown: computed(() => ({ ...stored.value, ...changes.value })),
    hasBeenEdited: computed(() => Object.keys(changes.value).length > 0),
    change,
    /** Until the preferences are there, nobody can change them, or save others over them. */
    loaded: computed(() => preferences.loaded),
    loading,
    hasFailed,
    load,
    saving,
    save,
  }
}
