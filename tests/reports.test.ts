import { expect, test } from 'vitest'
import { PHONE, useBuilding } from './visit'

const building = useBuilding()

/** In which analytics come. */
interface Form {
  data: string
}

/** What the maker heard at this address. */
const received = (path: string) =>
  building.control
    .requests(path)
    .map(({ body }) => (typeof body === 'string' ? body : Buffer.from((body as Form).data, 'base64').toString()))
    .join('\n')

test.each([
  ['web page', () => '/', {}, '"release":"1.0"', '"Platform":"web"'],
  ['phone app', building.phoneApp, { viewport: PHONE }, '"release":"2.202.2306"', '"Platform":"iOS"'],
])('the %s tells its maker of use and faults, but no secrets', async (_name, address, options, release, platform) => {
  const page = await building.visit(address(), { as: 'bo', ...options })
  await page.getByText('Birch House').first().waitFor()
  await page.evaluate(() => {
    const error = new Error('No answer from /authenticate/s3cret/?email=ada@birch.test')
    dispatchEvent(new ErrorEvent('error', { error }))
  })
  await expect.poll(() => received('/api/1/envelope')).toContain('"No answer from /authenticate/…/"')
  for (const part of ['"encrypted_user_id":"u-bo"', release]) expect(received('/api/1/envelope')).toContain(part)

  // It is told in one go every five seconds.
  await expect.poll(() => received('/analytics/track')).toContain('"event":"Page Transition"')
  for (const part of ['"event":"Page Hit"', platform]) expect(received('/analytics/track')).toContain(part)
})

test('where people may not be followed, analytics hears nothing', async () => {
  building.control.user('bo', { enable_tracking: false })
  const page = await building.visit('/', { as: 'bo' })
  await expect(page.waitForRequest(/analytics/, { timeout: 8000 })).rejects.toThrow('Timeout')
})
