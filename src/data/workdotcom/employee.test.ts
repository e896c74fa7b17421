/*
 * Covers the defaults and survey order of `Employee`, and the single refresh after forbidden
 * responses. No store or server is involved.
 */
import { expect, test, vi } from 'vitest'
import { HttpError } from '../../base/http'
import { Employee, refreshOnForbidden } from './employee'

test('derives availability from the wellness status, and sorts surveys by expiry', () => {
  expect(new Employee()).toMatchObject({ wellnessStatus: 'Unknown', surveys: [], availableToWork: false })
  const surveys = [{ expiresOn: 9 }, { expiresOn: 2 }, { surveyName: 'Weekly' }]
  const employee = new Employee({ wellnessStatus: 'Available To Work', surveys })
  expect(employee.availableToWork).toBe(true)
  // A missing expiry becomes null and sorts as 0, so it precedes 2 and 9.
  expect(employee.surveys.map(({ expiresOn }) => expiresOn)).toEqual([null, 2, 9])
  expect(employee.surveys[0]).toMatchObject({ surveyName: 'Weekly', responseStatus: 'NotStarted' })
})

// Two 403s among three errors still refresh once; 500 and 0 do not refresh at all.
test.each([
  [[403, 500, 403], 1],
  [[500, 0], 0],
])('the statuses %j refresh the card %i time(s)', (statuses, times) => {
  const refreshCard = vi.fn()
  refreshOnForbidden(
    statuses.map(status => new HttpError(status, '/workdotcom/v1/proxy/shifts')),
    refreshCard,
  )
  expect(refreshCard).toHaveBeenCalledTimes(times)
})
