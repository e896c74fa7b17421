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
import { invitesToApp } from './app-prompt'

declare module '../../base/events' {
  interface Events {
    /** The app starts a second time, and so does the choice of a building for those who have none. */
    'onboarding.restart': undefined
  }
}

/** Set on the device once somebody has closed the slides. */
export const TUTORIAL_OPENED = 'tutorialOpened'

/** What a new user meets before the app: the way to the phone app, their building, and what they can do there. */
export function followFirstRun() {
  if (invitesToApp()) {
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

  /** Only the first answer counts: nobody loses their building while they use the app. */
  async function decide() {
    const isNewest = beginRequest()
    await placeKnown()
    if (isNewest() && !useWhereami().lastBuildingId) picker.open()
  }
  void decide()
  on('AppLoadError', () => picker.close())
  on('onboarding.restart', () => {
    picker.close()
    void decide()
  })
}
