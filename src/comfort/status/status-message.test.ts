/*
 * Checks the message for each kind of zone status by comparing its plain text with a pattern. The
 * table covers who made the request, whether a second colleague joined in and which keys give no
 * message at all. A separate test covers high-efficiency buildings.
 */
import { expect, test } from 'vitest'
import type { ZoneStatus } from '../../data/status/zone-status'
import { toStatusMessage } from './status-message'

/**
 * Rows with `{}` cover a third case, in which it is unknown who made the request.
 */
const own = { userIsInitiator: true }
const other = { userIsInitiator: false }
const buddy = { buddyMode: true }

/** The message's heading and lines as plain text, joined by " | ". */
function messageText(key: string | undefined, more: Partial<ZoneStatus>, isHighEfficiency = false) {
  const message = toStatusMessage({ ...(key ? { statusDisplayKey: key } : {}), ...more }, isHighEfficiency)
  if (!message) return undefined
  // Line breaks become spaces before the other tags are removed; otherwise "one<br/>two" would
  // turn into "onetwo".
  const plain = (text: string) => text.replaceAll(/<\/?br\/?>/g, ' ').replaceAll(/<.*?>/g, '')
  return [plain(message.heading), ...message.lines.map(plain)].join(' | ')
}

// An expected value of undefined means no message, whereas `/^$/` means a message whose heading is
// empty and which has no lines. "constructor" is there because a plain lookup would find the
// member that objects inherit. Patterns that end in `$` also prove that no further line follows:
// for a colleague's request, "pre-coldblast" stops after the heading, while "pre-hotblast" goes on
// to mention the colleague. With `buddy` added, even the user's own "pre-coldblast" loses its
// thanks.
test.each<[key: string | undefined, more: Partial<ZoneStatus>, expected: RegExp | undefined]>([
  [undefined, {}, undefined],
  ['default', {}, undefined],
  ['a-key-of-tomorrow', {}, undefined],
  ['constructor', {}, undefined],
  ['toohot', {}, /^Sending your request\. \| Periodically/],
  ['toocold', {}, /^Sending your request\. \| Periodically/],
  ['toocold-non-cooling', {}, /^Sending your request\. \| Periodically/],
  ['none', {}, /you're Auralo! \| Periodically/],
  ['auralo', {}, /you're Auralo! \| Periodically/],
  ['sending-feedback', {}, /^Thanks for your feedback\. \| Your input helps/],
  ['toohot-feedback', {}, /location should be cooler\. \| Your input helps/],
  ['toocold-feedback', {}, /location should be warmer\. \| Your input helps/],
  ['auralo-feedback', {}, /location is auralo! \| Your input helps/],
  ['toohotvote', own, /^Your Cool My Space request has been received\. \| If there is one more .* cool your space/],
  ['toohotvote', other, /^Someone requested Cool My Space .* \| If there is one more .* cool your space/],
  ['toocoldvote', own, /^Your Warm My Space request has been received\. \| If there is one more .* warm your space/],
  ['toocoldvote', {}, /^Someone requested Warm My Space .* \| If there is one more .* warm your space/],
  ['non-coolingvote', other, /^Someone requested Warm My Space/],
  ['pre-coldblast', own, /^Thanks! \| Your request has been received\. Your zone should get cooler shortly\.$/],
  ['pre-coldblast', other, /^Your zone is transitioning to MAXIMUM COOLING mode$/],
  ['pre-coldblast', { ...own, ...buddy }, /^Your zone is transitioning to MAXIMUM COOLING mode$/],
  ['pre-hotblast', own, /^Thanks! \| .* warmer shortly\.$/],
  ['pre-hotblast', other, /to HEATING mode \| as requested by one of your colleagues\.$/],
  ['pre-non-cooling', own, /^Your zone is transitioning to NON-COOLING mode$/],
  ['coldblast', own, /^Your zone is now in MAXIMUM COOLING mode$/],
  ['coldblast', { ...other, ...buddy }, /COOLING mode \| as requested by two of your colleagues\.$/],
  ['hotblast', {}, /^Your zone is now in HEATING mode$/],
  ['non-cooling', other, /NON-COOLING mode \| as requested by one of your colleagues\.$/],
  ['noblast_toohot', {}, /Cool My Space Request .* \| .* a bit cooler .* \| Remember/],
  ['noblast_toocold', {}, /Warm My Space Request .* \| .* a bit warmer .* \| Remember/],
  ['conflict', { conflictExpire: 20 }, /current settings for 20 minutes\. \| Now is a good time/],
  ['conflict', { conflictExpire: 1 }, /current settings for 1 minute\./],
  ['afterhours', {}, /^Thanks! We’ve logged your request\.$/],
  ['timeout', {}, /^Building Not Responding \|/],
  ['timeout-frontend', {}, /^$/],
  ['failed', {}, /^Communication Error \|/],
  ['error', {}, /^Communication Error \| .*try again\.$/],
  ['lockedout', {}, /^Oh no! \| You can’t make another request yet$/],
])('status %s with %o gives the message %s', (key, more, expected) => {
  // `toMatch` needs a string, so the rows without a message take the other branch.
  if (expected) expect(messageText(key, more)).toMatch(expected)
  else expect(messageText(key, more)).toBeUndefined()
})

test('a high-efficiency building gets texts that explain the slow temperature change', () => {
  expect(messageText('toohot', {}, true)).toMatch(/highly efficient/)
  expect(messageText('pre-hotblast', own, true)).toMatch(/^Thanks! \| .*only one degree/)
  // Satisfaction asks for no temperature change, so this key keeps the ordinary reminder even
  // here.
  expect(messageText('none', {}, true)).toMatch(/Periodically/)
})
