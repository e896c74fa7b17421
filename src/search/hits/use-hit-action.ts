import { ref } from 'vue'
import { showErrorToast } from '../../kit/toasts/error-toast'

/** Runs what a tap on a hit does. Further taps are ignored meanwhile, and a failure shows the general error toast. */
export function useHitAction() {
  const isBusy = ref(false)

  async function run(action: () => Promise<unknown>) {
    if (isBusy.value) return
    isBusy.value = true
    try {
      await action()
    } catch (error) {
      console.warn(error)
      showErrorToast()
    } finally {
      isBusy.value = false
    }
  }
  return { isBusy, run }
}
