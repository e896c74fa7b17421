/*
 * Tests how server announcements are resolved and dismissed, using a stub poller in place of the
 * real service. Its empty location info keeps the warnings that the app derives from the zone out
 * of the results.
 */
import { createApp } from 'vue'
import { expect, test } from 'vitest'
import { servicesKey } from '../../base/services'
import { dismiss, useAnnouncements } from './announcements'
import { texts } from './texts'

function announce(error: object[], warning: object[]) {
  const StatusAPIPoller = {
    getLocationInfo: () => ({}),
    getErrorAnnouncements: () => error,
    getWarningAnnouncements: () => warning,
  }
  // `runWithContext` lets the composable inject its services without a mounted component.
  return createApp({})
    .provide(servicesKey as symbol, { StatusAPIPoller })
    .runWithContext(useAnnouncements)
}

test('replaces the server’s body when the headline names a built-in text', () => {
  const { errors, warnings } = announce(
    [{ id: 1, headline: 'buildingOffHeading', body: 'x' }],
    [{ id: 2, headline: 'Buddy Mode', body: 'x' }],
  )
  expect([...errors.value, ...warnings.value]).toMatchObject([
    { id: 1, headline: 'Your Building is Currently Off', lines: [texts.buildingOff.line1] },
    { id: 2, lines: [texts.buddy.line1, texts.buddy.line2] },
  ])
})

test('dismisses an error without an id, and keeps the others', () => {
  // Without ids the headline is the key, so dismissing 'Lift' must not hide 'Water'.
  const { errors } = announce([{ headline: 'Lift' }, { headline: 'Water' }], [])
  dismiss(errors.value[0]!)
  expect(errors.value).toEqual([{ headline: 'Water' }])
})
