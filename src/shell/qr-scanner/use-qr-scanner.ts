import { nextTick, onBeforeUnmount, onMounted, ref } from 'vue'
import { trackEvent } from '../../base/analytics'
import { usePhone } from '../../base/phone'
import { useService } from '../../base/services'
import { t } from '../../base/translator'
import { useAppPermissions } from '../../data/device/app-permissions-store'
import { openScannedCode } from './open-scanned-code'
import { texts } from './texts'

/** Requests camera permission, then scans until a code navigates somewhere or the user leaves the page. */
export function useQrScanner() {
  const phone = usePhone()
  const router = useService('router')
  const permissions = useAppPermissions()
  const hasPermission = ref(false)
  const isPermissionDenied = ref(false)
  const page = new AbortController()
  const isUnmounted = () => page.signal.aborted
  let unsubscribeResume: (() => void) | undefined

  const trackSelection = (selection: 'Allowed' | 'Permanently Denied' | 'Denied') =>
    trackEvent('Camera permission selection', { 'User Selection': selection })

  async function requestPermissionAndScan() {
    await permissions.openCameraPermission()
    if (isUnmounted()) return
    if (permissions.cameraPermission) return startScanning()
    isPermissionDenied.value = permissions.cameraPermissionDenied
    trackSelection(isPermissionDenied.value ? 'Permanently Denied' : 'Denied')
    if (!isPermissionDenied.value) return router.goBack()
    unsubscribeResume = phone.onResume(() => void recheckPermission())
  }

  /** The user may have allowed the camera in the phone's settings. */
  async function recheckPermission() {
    await permissions.cameraPermissionStatus()
    if (isUnmounted() || hasPermission.value || !permissions.cameraPermission) return
    unsubscribeResume?.()
    isPermissionDenied.value = false
    return startScanning()
  }

  async function startScanning() {
    trackSelection('Allowed')
    hasPermission.value = true
    while (!isUnmounted()) {
      await phone.qrScanner.show()
      if (isUnmounted()) return phone.qrScanner.destroy()
      const text = await phone.qrScanner.scan().catch(() => null)
      if (isUnmounted()) return
      if (text === null) {
        // Wait before retrying, so that a camera that fails immediately does not cause a busy loop.
        await new Promise(resolve => setTimeout(resolve, 1000))
        continue
      }
      phone.qrScanner.destroy()
      const isFound = await openScannedCode(text, router, page.signal).catch(() => false)
      // After a successful navigation, this lets Vue unmount the scanner page.
      await nextTick()
      if (!isFound && !isUnmounted()) await phone.alert(t(texts.qrInvalidContent), t(texts.qrInvalid))
    }
  }

  onMounted(() => setTimeout(() => void requestPermissionAndScan()))
  onBeforeUnmount(() => {
    page.abort()
    unsubscribeResume?.()
    phone.qrScanner.destroy()
  })

  return { hasPermission, isPermissionDenied, close: () => router.goBack() }
}
