import { emit } from '../../base/events'
import { dataWhenAvailable } from '../../base/promises'
import { safeLocalStorage } from '../../base/storage'
import { useAppPermissions } from '../device/app-permissions-store'
import { useDevicePermissionsQueue } from '../device/permissions-queue-store'

declare module '../../base/events' {
  interface Events {
    'IndoorPosition.openPreConnectModal': undefined
  }
}

const LOCATION_PROMPT = 'preConnectModal'
/** Earlier versions of the app stored this key when they had shown the location prompt. */
const LEGACY_LOCATION_PROMPT = 'preConnectState'
const CAMERA_PROMPT = 'cameraPermissionModal'

/** Shows the location prompt once per device. After showing it, resolves only once location access is granted. */
export async function passLocationGate(): Promise<void> {
  const permissions = useAppPermissions()
  const wasPrompted = safeLocalStorage.get(LOCATION_PROMPT) || safeLocalStorage.get(LEGACY_LOCATION_PROMPT)
  if (permissions.hasLocationPermissions || wasPrompted) return
  safeLocalStorage.set(LOCATION_PROMPT, true)
  emit('IndoorPosition.openPreConnectModal')
  await dataWhenAvailable(() => permissions.hasLocationPermissions && permissions.locationStatus)()
}

/** Queues the camera prompt once per device. After queuing it, resolves when the user accepts or declines. */
export async function passCameraGate(): Promise<void> {
  if (useAppPermissions().cameraPermission || safeLocalStorage.get(CAMERA_PROMPT)) return
  const queue = useDevicePermissionsQueue()
  queue.appendToCustomModalQueue(CAMERA_PROMPT)
  await dataWhenAvailable(() => ![queue.previousCustomModal, ...queue.customModalQueue].includes(CAMERA_PROMPT))()
}
