/*
 * A real `Tracker` is run against a mocked analytics client, mostly by emitting the same events
 * that the app uses. Loading needs both a place and a user with tracking enabled, so each test
 * emits these and then awaits `loaded()` before it checks the calls. The tests cover queueing,
 * consent, identification and redaction.
 */
import { expect, test, vi } from 'vitest'
import { emit } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import type { LocationInfo } from '../../data/status/location-info'
import type { Router } from '../../shell/routing/router'
import { createFakePhone } from '../phone/fake-phone'
import type { AnalyticsClient } from './analytics-client'
import { Tracker } from './tracker'

const ada = { encrypted_user_id: 'u-1234567890abcd', email_suffix: 'birch.test', tracking_id: 't1' } as WhoamiReply
const emitUser = (enable_tracking: boolean) => emit('UserService.newUserInfoFromServer', { ...ada, enable_tracking })
/**
 * An invalid zone is enough to start the tracker; it merely leaves out the building, floor and
 * zone properties.
 */
const place = { zoneIsValid: false } as LocationInfo

function start() {
  const client = {
    track: vi.fn<AnalyticsClient['track']>(),
    register: vi.fn(),
    registerOnce: vi.fn(),
    unregister: vi.fn(),
    // `Building` stands for data of the previous user: the reset keeps names that begin with
    // `utm_` and must drop this one.
    registered: () => ({ utm_source: 'mail', Building: 'hq' }),
    identify: vi.fn(),
    setUser: vi.fn<AnalyticsClient['setUser']>(),
    unsetUser: vi.fn(),
    reset: vi.fn(),
  }
  const load = vi.fn(() => Promise.resolve<AnalyticsClient>(client))
  // This router never reports a page, so no 'Page Transition' events mix with the expected ones.
  const tracker = new Tracker(createFakePhone(), { onEnter: () => {} } as unknown as Router, load)
  return { client, load, tracker, sent: () => client.track.mock.calls.map(([name]) => name) }
}
const loaded = () => new Promise(resolve => setTimeout(resolve))
// jsdom does not implement `performance.getEntriesByType`.
vi.stubGlobal('performance', { getEntriesByType: () => [] })

test('queues events until the user is known, then sends them in order', async () => {
  // The tracker reads the query while it is constructed, so the URL can be replaced right after
  // `start()`. `q` is ignored because it is not a campaign parameter.
  history.replaceState(null, '', '/?utm_source=mail&q=secret')
  const { client, sent } = start()
  history.replaceState(null, '', '/')
  emit('tracker.trackEvent', { eventName: 'First' })
  emit('tracker.trackEvent', { eventName: '' })
  // Parameters from the URL win over saved ones: `utm_source` stays 'mail', while `utm_medium` is
  // added as 'poster'.
  emit('tracker.saveCampaignParams', { params: { utm_medium: 'poster', utm_source: 'poster' } })
  emit('tracker.updateUserProperties', { 'Has My Desk': true })
  emit('LocationInfo.updated', place)
  emitUser(true)
  await loaded()
  emit('tracker.trackEvent', { eventName: 'Last' })
  emit('tracker.updateSuperProperties', { Floor: undefined, Zone: '3 A' })
  // 'Page Hit' is tracked before the queue is replayed. The event with the empty name never enters
  // the queue.
  expect(sent()).toEqual(['Page Hit', 'First', 'Last'])
  expect(client.registerOnce).toHaveBeenCalledWith({ utm_source: 'mail', utm_medium: 'poster' })
  expect(client.register, 'only the campaign properties of the previous user are kept').toHaveBeenCalledWith({
    utm_source: 'mail',
  })
  expect(client.setUser).toHaveBeenCalledWith({ 'Has My Desk': true })
  expect(client.unregister).toHaveBeenCalledWith('Floor')
  expect(client.register).toHaveBeenLastCalledWith({ Zone: '3 A' })
  // The address is made of the first 12 characters of the id, which cuts 'u-1234567890abcd' to
  // 'u-1234567890', and the email suffix.
  expect(client.setUser).toHaveBeenCalledWith(
    expect.objectContaining({ $email: 'u-1234567890@birch.test', 'Last Used iOS App': expect.any(String) as string }),
  )
})

test('keeps a user without an id anonymous until a later record has one', async () => {
  const { client, sent } = start()
  const update = (encrypted_user_id: unknown) =>
    emit('UserService.newUserInfoFromServer', { ...ada, enable_tracking: true, encrypted_user_id } as WhoamiReply)
  emit('LocationInfo.updated', place)
  emit('tracker.trackEvent', { eventName: 'First' })
  update(undefined)
  await loaded()
  expect(sent()).toEqual(['Page Hit', 'First'])
  expect(client.identify).not.toHaveBeenCalled()
  expect(client.setUser.mock.calls.flatMap(([properties]) => Object.keys(properties))).not.toContain('$email')
  // The client is already loaded, so this record is identified at once, without another load. The
  // numeric id is converted to a string.
  update(1234)
  expect(client.identify).toHaveBeenCalledExactlyOnceWith('1234')
})

test('sends nothing while tracking is disabled for the user', async () => {
  const { client, load, sent } = start()
  emit('tracker.trackEvent', { eventName: 'Before' })
  emit('LocationInfo.updated', place)
  // A record that disables tracking empties the queues, and the next event is refused instead of
  // queued.
  emitUser(false)
  emit('tracker.trackEvent', { eventName: 'Meanwhile' })
  await loaded()
  expect(load).not.toHaveBeenCalled()

  // The load begins with the first record, and the second one arrives before its promise settles.
  // The tracker checks the permission again after the load and discards the client, but can load
  // again later.
  emitUser(true)
  emitUser(false)
  await loaded()
  expect(client.identify, 'tracking was disabled while the client was loading').not.toHaveBeenCalled()

  emitUser(true)
  await loaded()
  expect(sent(), 'events from before tracking was enabled are dropped').toEqual(['Page Hit'])

  emitUser(false)
  // The client is in place by now and has recorded calls, so these are cleared to leave just those
  // made after tracking was disabled.
  for (const call of Object.values(client)) if (vi.isMockFunction(call)) call.mockClear()
  emit('tracker.trackEvent', { eventName: 'After' })
  emit('tracker.updateUserProperties', { Favorites: 2 })
  emit('tracker.updateSuperProperties', { Floor: '3' })
  expect(Object.values(client).filter(call => vi.isMockFunction(call) && call.mock.calls.length)).toEqual([])
})

test('does not load the client without a tracking id', async () => {
  const { load } = start()
  emit('LocationInfo.updated', place)
  // An empty tracking id counts as missing, although the user allows tracking and the place is
  // known.
  emit('UserService.newUserInfoFromServer', { ...ada, enable_tracking: true, tracking_id: '' })
  await loaded()
  expect(load).not.toHaveBeenCalled()
})

// The property name selects the redaction, not the value. 'Request URL' loses its whole query,
// while 'Link Address' keeps `id=7` and masks `code` and `to`. 'Comment' has no redactor, so its
// URL passes unchanged.
test.each([
  ['Request URL', 'https://a.test/v1/qrcode/WIFI%3AP%3As3cret', 'https://a.test/v1/qrcode/…'],
  ['Request URL', 'https://a.test/authenticate/a1b2/?client=iOS#x', 'https://a.test/authenticate/…/'],
  ['Request URL', 'https://a.test/users/ada%40birch.test/preferences/', 'https://a.test/users/…/preferences/'],
  ['Error Message', '403 https://a.test/users/ada%40birch.test/?q=7', '403 https://a.test/users/…/'],
  ['URL Attempted', 'https://ada:pw@a.test/x?token=1', 'https://…/x'],
  ['Link Address', 'https://a.test/page?id=7&code=s3cret&to=ada@birch.test', 'https://a.test/page?id=7&code=…&to=…'],
  ['Comment', 'See https://a.test/?id=7', 'See https://a.test/?id=7'],
])('%s %s is reported as %s', async (name, address, reported) => {
  const { client, tracker } = start()
  emit('LocationInfo.updated', place)
  emitUser(true)
  await loaded()
  tracker.trackEvent('Error', { [name]: address })
  // The last call is the one to check, because 'Page Hit' was tracked when the client started.
  expect(client.track.mock.lastCall?.[1]).toEqual({ [name]: reported })
})
