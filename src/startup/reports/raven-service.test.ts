import { expect, test, vi } from 'vitest'
import { captureException } from '../../base/error-reports'
import { emit } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import type { ErrorClient } from './error-client'
import { RavenService } from './raven-service'

const user = { email_suffix: 'birch.test', encrypted_user_id: 'u1', package_name: 'birch', version: '1.0' }
const knows = (dsn?: string) =>
  emit('UserService.newUserInfoFromServer', { ...user, auralo_raven_public_dsn: dsn } as WhoamiReply)
const moment = () => new Promise(resolve => setTimeout(resolve))

test('faults from before the user was known are told with who had them', async () => {
  const told: unknown[] = []
  const client: ErrorClient = {
    describe: ({ user }) => void told.push(user.encrypted_user_id),
    captureException: error => void told.push(error),
  }
  const load = vi.fn(() => Promise.resolve(client))
  new RavenService(true, load)
  captureException('early')
  knows()
  expect(load).not.toHaveBeenCalled()
  knows('https://key@reports.test/1')
  await moment()
  captureException('late')
  expect(told).toEqual(['u1', 'early', 'late'])
})

test('where the reporting client is blocked, a fault does not breed others', async () => {
  const refused = vi.fn()
  process.on('unhandledRejection', refused)
  new RavenService(true, () => Promise.reject(new Error('blocked')))
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  knows('https://key@reports.test/1')
  await moment()
  captureException('fault')
  await moment()
  expect(refused).not.toHaveBeenCalled()
})
