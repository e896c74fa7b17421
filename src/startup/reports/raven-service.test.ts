/*
 * The service is driven here through events and a fake loader, in its mobile form, where loading
 * begins once a user record brings a DSN. The tests cover the order in which queued errors are
 * delivered and a load that fails.
 */
import { expect, test, vi } from 'vitest'
import { captureException } from '../../base/error-reports'
import { emit } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import type { ErrorClient } from './error-client'
import { RavenService } from './raven-service'

const user = { email_suffix: 'birch.test', encrypted_user_id: 'u1', package_name: 'birch', version: '1.0' }
const emitUser = (dsn?: string) =>
  emit('UserService.newUserInfoFromServer', { ...user, auralo_raven_public_dsn: dsn } as WhoamiReply)
/**
 * The timer fires after pending promise callbacks, so an awaited load has settled and the queue
 * has been drained.
 */
const flush = () => new Promise(resolve => setTimeout(resolve))

test('queues errors until the client has loaded, then reports them with the user context', async () => {
  const reported: unknown[] = []
  const client: ErrorClient = {
    setContext: ({ user }) => void reported.push(user.encrypted_user_id),
    captureException: error => void reported.push(error),
  }
  const load = vi.fn(() => Promise.resolve(client))
  new RavenService(true, load)
  captureException('early')
  emitUser()
  expect(load).not.toHaveBeenCalled()
  emitUser('https://key@reports.test/1')
  await flush()
  captureException('late')
  // The context is set before the queue is drained, so 'u1' precedes 'early'; 'late' goes directly
  // to the client.
  expect(reported).toEqual(['u1', 'early', 'late'])
})

test('causes no unhandled rejection when the reporting client fails to load', async () => {
  const onRejection = vi.fn()
  process.on('unhandledRejection', onRejection)
  new RavenService(true, () => Promise.reject(new Error('blocked')))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  emitUser('https://key@reports.test/1')
  await flush()
  // No client exists after the failed load, so this error is merely queued.
  captureException('fault')
  await flush()
  expect(onRejection).not.toHaveBeenCalled()
})
