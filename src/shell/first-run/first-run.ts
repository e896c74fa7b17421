import { watch } from 'vue'
import { trackEvent } from '../../base/analytics'
import { on } from '../../base/events'
import { createRequestGuard } from '../../base/request-guard'
import { dataWhenAvailable } from '../../base/promises'
import { RequestStatus } from '../../base/request-status'
import { safeLocalStorage } from '../../base/storage'
import { useCurrentBuilding } from '../../data/place/current-building-store'
import { useWhereami } from '../../data/place/whereami-store'
import { modalizer } from '../../kit/modals/modalizer'
import { shouldShowAppPrompt } from './app-prompt'

declare module '../../base/events' {
  interface Events {
    /** Startup is running again, so the building picker restarts for users who have no building. */
    'onboarding.restart': undefined
  }
}

/** Local storage key, set once the intro slides have been dismissed. */
export const TUTORIAL_OPENED = 'tutorialOpened'

/** Opens the first-run dialogs when they apply: the phone app prompt, the building picker and the intro slides. */
export function followFirstRun() {
  if (shouldShowAppPrompt()) {
    modalizer('appPromptAfterAuthModal').open()
    trackEvent('appPromptAfterAuthModal shown')
  }
  followOnboarding()
  watch(
    () => useCurrentBuilding().data.tutorialEnabled,
    isEnabled => {
      if (isEnabled && !safeLocalStorage.get(TUTORIAL_OPENED)) modalizer('tutorialSequenceModal').open()
    },
    { immediate: true },
  )
}

function followOnboarding() {
  const picker = modalizer('onboardingModal')
  const placeKnown = dataWhenAvailable(() => useWhereami().status === RequestStatus.RESPONDED)
  const beginRequest = createRequestGuard()

  /** Decides only on the first whereami response, so that the picker never opens in the middle of a session. */
  async function openPickerIfNeeded() {
    const isNewest = beginRequest()
    await placeKnown()
    if (isNewest() && !useWhereami().lastBuildingId) picker.open()
  }
  void openPickerIfNeeded()
  on('AppLoadError', () => picker.close())
  on('onboarding.restart', () => {
    picker.close()
    void openPickerIfNeeded()
  })
}
