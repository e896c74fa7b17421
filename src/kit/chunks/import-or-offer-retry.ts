import type { Component } from 'vue'
import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { modalizer } from '../modals/modalizer'
import { texts } from '../notices/texts'
import { ACTIONS } from '../toasts/toast-service'
import { importWithRetry, type ComponentLoader } from './import-with-retry'

/** The toast service drops a toast that repeats an id, so simultaneous failures share one prompt. */
let prompt: Promise<boolean> | undefined

/** Resolves to whether the user pressed "Try Again". */
const offerRetry = () =>
  (prompt ??= new Promise<boolean>(resolve =>
    emit('toast.showToast', {
      id: 'chunkLoadFailed',
      title: t(texts.notLoaded),
      icon: { name: 'alert' },
      style: 'error',
      buttons: [{ text: t(texts.tryAgain), action: ACTIONS.APPROVE }],
      onClose: ({ action }) => resolve(action === ACTIONS.APPROVE),
    }),
  ).finally(() => (prompt = undefined)))

/** Loads a component that has no place on the page for an error message. Resolves to undefined if it gives up. */
export async function importOrOfferRetry(load: ComponentLoader): Promise<Component | undefined> {
  const attempt = () => importWithRetry(load).catch(() => undefined)
  let component = await attempt()
  while (!component && (await offerRetry())) {
    component = await attempt()
    if (!component && navigator.onLine) {
      // The chunk is probably gone after a release, and only a reload helps.
      modalizer('reloadModal').open()
      break
    }
  }
  return component
}
