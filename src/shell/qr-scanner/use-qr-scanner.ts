import { nextTick, onBeforeUnmount, onMounted, ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { usePhone } from '../../base/phone'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useAppPermissions } from '../../data/device/app-permissions-store'
import { openScannedCode } from './open-scanned-code'
import { texts } from './texts'

/** Asks for the camera, then reads codes until one leads somewhere or the page is left. */
export function useQrScanner() {
  const phone = usePhone()
  const router = useService('router')
  const permissions = useAppPermissions()
  const hasPermission = ref(false)
  const isPermissionDenied = ref(false)
  const page = new AbortController()
  const isLeft = () => page.signal.aborted
  let forgetResume: (() => void) | undefined

  const trackSelection = (selection: 'Allowed' | 'Permanently Denied' | 'Denied') =>
    trackEvent('Camera permission selection', { 'User Selection': selection })

  async function begin() {
    await permissions.openCameraPermission()
    if (isLeft()) return
    if (permissions.cameraPermission) return startScanning()
    isPermissionDenied.value = permissions.cameraPermissionDenied
    trackSelection(isPermissionDenied.value ? 'Permanently Denied' : 'Denied')
    if (!isPermissionDenied.value) return router.goBack()
    forgetResume = phone.onResume(() => void lookAgain())
  }

  /** The user may have allowed the camera in the phone's settings. */
  async function lookAgain() {
    await permissions.cameraPermissionStatus()
    if (isLeft() || hasPermission.value || !permissions.cameraPermission) return
    forgetResume?.()
    isPermissionDenied.value = false
    return startScanning()
  }

  async function startScanning() {
    trackSelection('Allowed')
    hasPermission.value = true
    while (!isLeft()) {
      await phone.qrScanner.show()
      if (isLeft()) return phone.qrScanner.destroy()
      const text = await phone.qrScanner.scan().catch(() => null)
      if (isLeft()) return
      if (text === null) {
        // A camera that fails at once gets a pause.
        await new Promise(resolve => setTimeout(resolve, 1000))
        continue
      }
      phone.qrScanner.destroy()
      const isFound = await openScannedCode(text, router, page.signal).catch(() => false)
      // The page that was found takes the place of this one.
      await nextTick()
      if (!isFound && !isLeft()) await phone.alert(t(texts.qrInvalidContent), t(texts.qrInvalid))
    }
  }

  onMounted(() => setTimeout(() => void begin()))
  onBeforeUnmount(() => {
    page.abort()
    forgetResume?.()
    phone.qrScanner.destroy()
  })

  return { hasPermission, isPermissionDenied, close: () => router.goBack() }
}
