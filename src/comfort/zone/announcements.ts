import { computed, shallowRef } from 'vue'
import type { Announcement } from '../../base/records/comfort'
import type { Id } from '../../base/records/common'
import { useService } from '../../base/services'
import { safeLocalStorage } from '../../base/storage'
import { openDialog } from '../../kit/modals/open-dialog'
import { texts } from './texts'
import { useZone, type Zone } from './use-zone'

/** An announcement with the app's own texts, which are not translated yet. */
interface OwnAnnouncement {
  id?: Id
  headline: string
  lines: readonly string[]
  dismissable?: boolean
  suppressForStatus?: readonly string[]
}
export type ZoneAnnouncement = Announcement | OwnAnnouncement

const passiveHeating: OwnAnnouncement = {
  headline: texts.passive.heading,
  lines: [texts.passive.line1, texts.passive.line2],
  suppressForStatus: [
    'toohot',
    'pre-coldblast',
    'coldblast',
    'toohotvote',
    'noblast_toohot',
    'pre-coldblast-buddy',
    'coldblast-buddy',
  ],
}
const buddyMode: OwnAnnouncement = { headline: texts.buddy.heading, lines: [texts.buddy.line1, texts.buddy.line2] }
const buildingOff: OwnAnnouncement = { headline: texts.buildingOff.heading, lines: [texts.buildingOff.line1] }

const ANNOUNCEMENTS_KEY = 'auraloDismissedAnncs'

/** Reads the ids of the dismissed announcements from local storage. */
function readDismissed(): Record<Id, true> {
  const stored = safeLocalStorage.get(ANNOUNCEMENTS_KEY)
  return typeof stored === 'object' && stored !== null ? (stored as Record<Id, true>) : {}
}
const dismissed = shallowRef(readDismissed())

export const plainText = (markup: string) => new DOMParser().parseFromString(markup, 'text/html').body.textContent

export const keyOf = ({ id, headline }: ZoneAnnouncement) => id ?? headline

/** Hides the announcement permanently on this device. */
export function dismiss(announcement: ZoneAnnouncement) {
  dismissed.value = { ...readDismissed(), [keyOf(announcement)]: true }
  safeLocalStorage.set(ANNOUNCEMENTS_KEY, dismissed.value)
}

const withoutDismissed = (announcements: readonly Announcement[]) =>
  announcements.filter(each => !Object.hasOwn(dismissed.value, keyOf(each)))

/** The server can send the key of a built-in text as the headline. */
function resolveHeadline(error: Announcement): ZoneAnnouncement {
  if (error.headline !== 'buildingOffHeading') return error
  return { ...error, id: keyOf(error), headline: buildingOff.headline, lines: error.body ? buildingOff.lines : [] }
}

/** A server warning with the headline of a built-in one shows the built-in, translated texts. */
function resolveWarning(warning: Announcement): ZoneAnnouncement {
  const own = [passiveHeating, buddyMode].find(({ headline }) => headline === warning.headline)
  return own ? { ...warning, lines: own.lines } : warning
}

const ownWarnings = ({ coolingOnly, buddyMode: needsBuddy }: Zone) => [
  ...(coolingOnly ? [passiveHeating] : []),
  ...(needsBuddy ? [buddyMode] : []),
]

/** The errors and warnings for the user's zone. Those from the server come before those that the app derives. */
export function useAnnouncements() {
  const zone = useZone()
  const statusAPIPoller = useService('StatusAPIPoller')
  return {
    errors: computed<ZoneAnnouncement[]>(() => [
      ...withoutDismissed(statusAPIPoller.getErrorAnnouncements()).map(resolveHeadline),
      ...(zone.value.buildingIsOff ? [buildingOff] : []),
    ]),
    warnings: computed<ZoneAnnouncement[]>(() => [
      ...withoutDismissed(statusAPIPoller.getWarningAnnouncements()).map(resolveWarning),
      ...ownWarnings(zone.value),
    ]),
  }
}

export const openWarning = (warning: ZoneAnnouncement) =>
  openDialog('warningModal', { warning }, { closeWithPage: true })
