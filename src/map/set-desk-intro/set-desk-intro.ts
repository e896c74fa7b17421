import { on } from '../../base/events'
import { setProperties } from '../../data/user/user-info'
import { useUserInfo } from '../../data/user/user-info-store'
import { openDialog } from '../../kit/modals/open-dialog'

const SAW_INTRO = 'saw_set_my_desk_intro_oct_2019'

async function showIntroOnce() {
  if (useUserInfo().properties?.[SAW_INTRO]) return
  // If saving fails, the introduction merely shows once more after the next start.
  setProperties({ [SAW_INTRO]: true }).catch(() => {})
  await openDialog('setDeskIntroModal', {})
  document.querySelector('main')?.focus()
}

/** Explains how to choose a workspace on the map, once per user account. Returns an unsubscribe function. */
export const listenForSetDeskIntro = () => on('set-desk-intro-modal.open', () => void showIntroOnce())
