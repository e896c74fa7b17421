/*
 * Keeps the push token registered with the server and the notification state in its store up to
 * date. A watcher on the building and the location permission decides when to offer notifications;
 * an offer sends the token, queues the app's own prompt where needed and rereads the phone's
 * status. Requesting the OS permission is a separate step that holds the prompt queue back while
 * the system dialog is open.
 */
import { watch } from 'vue'
import { request } from '../../base/http'
import { usePhone } from '../../base/phone'
import { CurrentFeature } from '../features/current-feature'
import { useLocationData } from '../buildings/location-data-store'
import { useCurrentBuilding } from '../place/current-building-store'
import { useAppPermissions } from './app-permissions-store'
import { useDevicePermissionsQueue } from './permissions-queue-store'
import { usePushNotifications } from './push-notifications-store'

/**
 * The comparison is strict: any other status, including "permission not asked", counts as not
 * allowed.
 */
const isAllowed = (status: unknown) => status === true || status === 'OK' || status === 'permission granted'

/** Registers the device's push token with the server. Failures are only logged; the next building change retries. */
async function sendTokenToServer(): Promise<void> {
  const { device, pushPlugin } = usePhone()
  try {
    const token = await pushPlugin.getToken()
    const body = { platform: device.platform.toLowerCase(), token }
    // An empty token is not sent, and no error is logged for it.
    if (token) await request('json', 'POST', '/firebase/update/user/device/', { body })
  } catch (error) {
    console.warn(error)
  }
}

/** Shows the OS notification permission dialog and, if the user allows it, registers the push token. */
export async function fetchAndUpdateToken(): Promise<void> {
  const push = usePushNotifications()
  const queue = useDevicePermissionsQueue()
  // Must precede the request, so that prompts queued while the OS dialog is open wait for it.
  queue.setIsSystemDialogOpen('pushNotification')
  // A refusal arrives as a rejection. Turning it into false lets the lines below run and release
  // the queue in both cases.
  push.isNotificationStatus = await usePhone()
    .pushPlugin.requestPermission()
    .then(
      () => true,
      () => false,
    )
  if (push.isNotificationStatus) push.isPermissionAsked = true
  queue.setIsSystemDialogOpen(null)
  // If the app's own prompt led here, it still holds the queue after the previous line. Marking it
  // answered is what opens the next one.
  queue.setPreviousCustomModal(null)
  // Comes last, so a slow server does not delay the next prompt.
  if (push.isNotificationStatus) await sendTokenToServer()
}

/**
 * Maps the phone's answer to the two flags. An error other than "not granted" says nothing about
 * the permission, so the last known state stays.
 */
export async function checkNotificationStatus(): Promise<void> {
  const push = usePushNotifications()
  try {
    const status = await usePhone().pushPlugin.getNotificationPermissionStatus()
    push.isNotificationStatus = isAllowed(status)
    if (status === 'permission not asked') push.isPermissionAsked = false
  } catch (error) {
    if (String(error).includes('Notifications permission is not granted')) push.isNotificationStatus = false
  }
}

function offerNotifications() {
  // Not awaited: it handles its own request errors, and the prompt need not wait for the server.
  void sendTokenToServer()
  // Android does not need the app's own prompt.
  if (usePhone().device.platform !== 'Android')
    useDevicePermissionsQueue().appendToCustomModalQueue('notificationPermissionModal')
  void checkNotificationStatus()
}

/** Offers notifications in buildings with auto-release or desk check-in, once any location prompt is answered. */
export function followPushPrompt() {
  const permissions = useAppPermissions()
  // Runs on changes, not at once. The callback ignores the building id, but watching it makes a
  // move between two qualifying buildings count as a change.
  watch(
    [
      () => useCurrentBuilding().own.id,
      () => useLocationData().building?.hasAutoRelease || useLocationData().building?.hasDeskCheckin || false,
      () => CurrentFeature.get('indoorPosition').hasBuildingAccess(),
      () => permissions.isLocationPermissionEnabled || permissions.maybeLater,
    ],
    ([, isUseful, needsLocation, hasAnsweredLocation]) => {
      // With desk check-in and indoor positioning but no answer yet, nothing happens; once
      // maybeLater turns true, the watcher runs again and offers.
      if (isUseful && (!needsLocation || hasAnsweredLocation)) offerNotifications()
    },
  )
}
