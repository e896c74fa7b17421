/*
 * Turns the zone's request status into a translated message for the user. The table of messages is
 * built anew on each call, because its wording depends on who made the request, on buddy mode and
 * on the building's efficiency. The entry for the status key is then looked up, translated and
 * given its animation key.
 */
import { t } from '../../base/translator'
import { ownMember } from '../../base/utils/object-utils'
import type { ZoneStatus } from '../../data/status/zone-status'
import { inMinutes } from '../zone/in-minutes'
import { texts } from './texts'

export interface StatusMessage {
  /** The status key that this message describes. */
  key: string
  /**
   * Already translated. It can be empty, as for "timeout-frontend".
   */
  heading: string
  lines: readonly string[]
  /** The key of the matching animation in `statusPictures`. */
  imageKey: string
  /** Shows the hint to contact support. */
  needsSupport?: true
  /** The building is acting on a request, which the user can cancel. */
  canCancel?: true
}

/** The message for the zone's request status, or undefined if the zone is idle or the status is unknown. */
export function toStatusMessage(
  { statusDisplayKey = '', userIsInitiator, buddyMode, conflictExpire = 1 }: Partial<ZoneStatus>,
  isHighEfficiency: boolean,
): StatusMessage | undefined {
  const { sending, received, transitioning, blast, onlyFeedback, vote, learning, conflict } = texts
  const reminder = [isHighEfficiency ? texts.vestrelRequestReminder : texts.requestReminder]
  const byColleagues = buddyMode ? texts.buddyModeTwoColleagues : texts.buddyModeOneColleague
  // Compared with false on purpose: if it is unknown who made the request, no colleague is
  // mentioned.
  const postscript = userIsInitiator === false ? [byColleagues] : []
  // In buddy mode a second person is involved, so even the initiator gets the neutral heading
  // instead of the personal thanks.
  const isOwnAlone = userIsInitiator && !buddyMode
  const thanks = (text: string) => ({
    heading: texts.thanks,
    lines: [isHighEfficiency ? texts.vestrelPostStatus : text],
  })
  // Unlike `postscript`, this treats an unknown initiator as somebody else, so the text says that
  // someone made the request.
  const awaitsBuddy = ({ own, ownNext, other, next }: (typeof vote)['cool' | 'warm']) =>
    userIsInitiator ? { heading: own, lines: [ownNext] } : { heading: other, lines: [next] }

  // `canCancel` belongs to the keys for blasts and non-cooling, both before and during them. The
  // votes that await a second person and the "noblast" keys do not have it. The conflict line is
  // translated right here because it needs the time, and the general translation below passes no
  // values.
  const messages: Record<string, Omit<StatusMessage, 'key' | 'imageKey'>> = {
    toohot: { heading: sending.cool, lines: reminder },
    toocold: { heading: sending.warm, lines: reminder },
    'toocold-non-cooling': { heading: sending.warm, lines: reminder },
    none: { heading: texts.auralo, lines: [texts.requestReminder] },
    auralo: { heading: texts.auralo, lines: [texts.requestReminder] },

    'sending-feedback': { heading: onlyFeedback.sending, lines: [texts.feedback] },
    'toohot-feedback': { heading: onlyFeedback.cool, lines: [texts.feedback] },
    'toocold-feedback': { heading: onlyFeedback.warm, lines: [texts.feedback] },
    'auralo-feedback': { heading: onlyFeedback.auralo, lines: [texts.feedback] },

    toohotvote: awaitsBuddy(vote.cool),
    toocoldvote: awaitsBuddy(vote.warm),
    'non-coolingvote': awaitsBuddy(vote.warm),

    'pre-coldblast': {
      ...(isOwnAlone ? thanks(received.cool) : { heading: transitioning.cool, lines: [] }),
      canCancel: true,
    },
    'pre-hotblast': {
      ...(isOwnAlone ? thanks(received.warm) : { heading: transitioning.warm, lines: postscript }),
      canCancel: true,
    },
    'pre-non-cooling': { heading: transitioning.nonCooling, lines: postscript, canCancel: true },
    coldblast: { heading: blast.cool, lines: postscript, canCancel: true },
    hotblast: { heading: blast.warm, lines: postscript, canCancel: true },
    'non-cooling': { heading: blast.nonCooling, lines: postscript, canCancel: true },

    noblast_toohot: { heading: learning.cool, lines: [learning.coolLater, learning.reminder] },
    noblast_toocold: { heading: learning.warm, lines: [learning.warmLater, learning.reminder] },
    conflict: {
      heading: conflict.heading,
      lines: [t(conflict.noChanges, { time: inMinutes(conflictExpire) }), conflict.alternative],
    },
    afterhours: { heading: texts.afterHours, lines: [] },

    timeout: { ...texts.notResponding, needsSupport: true },
    'timeout-frontend': { heading: '', lines: [], needsSupport: true },
    failed: { ...texts.noAnswer, needsSupport: true },
    error: texts.noConnection,
    lockedout: { ...texts.lockedOut, needsSupport: true },
  }
  // Only the table's own keys count, so "constructor" gives undefined. So does the empty default,
  // which has no entry.
  const message = ownMember(messages, statusDisplayKey)
  if (!message) return undefined
  // Only blasts have a buddy picture: "pre-coldblast" becomes "pre-coldblast-buddy", while
  // "pre-non-cooling" keeps its plain key. The `key` member never gets the suffix.
  const isBuddyBlast = buddyMode && /^(pre-)?(cold|hot)blast$/.test(statusDisplayKey)
  return {
    ...message,
    key: statusDisplayKey,
    heading: t(message.heading),
    lines: message.lines.map(line => t(line)),
    imageKey: isBuddyBlast ? `${statusDisplayKey}-buddy` : statusDisplayKey,
  }
}
