import { expect, test, vi } from 'vitest'
import { HttpError } from '../../base/http'
import { Employee, refreshOnForbidden } from './employee'

test('derives availability from the wellness status, and sorts surveys by expiry', () => {
  expect(new Employee()).toMatchObject({ wellnessStatus: 'Unknown', surveys: [], availableToWork: false })
  const surveys = [{ expiresOn: 9 }, { expiresOn: 2 }, { surveyName: 'Weekly' }]
  const employee = new Employee({ wellnessStatus: 'Available To Work', surveys })
  expect(employee.availableToWork).toBe(true)
  expect(employee.surveys.map(({ expiresOn }) => expiresOn)).toEqual([null, 2, 9])
  expect(employee.surveys[0]).toMatchObject({ surveyName: 'Weekly', responseStatus: 'NotStarted' })
})

test('refreshes the state on a 403 and rethrows other errors', () => {
  const refreshState = vi.fn()
  const handle = refreshOnForbidden(refreshState)
  handle(new HttpError(403, '/workdotcom/v1/proxy/shifts'))
  expect(refreshState).toHaveBeenCalledOnce()
  expect(() => handle(new HttpError(500, '/workdotcom/v1/proxy/shifts'))).toThrow('500')
})
