/*
 * Tests booking, changing and cancelling meeting rooms from the form to the messages sent over the
 * socket. The helper opens a page with a fake clock and records outgoing frames, so a test can
 * compare what the user sees with what was requested. The building's controls play the other side:
 * they refuse or delay replies, drop connections and book rooms for other users. The form works in
 * the building's time while the device is set to Tokyo, so mixing up the two zones shows as wrong
 * hours or a wrong day.
 */
import { expect, test } from 'vitest'
import type { ClientFrame } from '../src/base/records/stream'
import { answerPrompt, axeViolations, button, PHONE, useBuilding } from './visit'

/** A Monday, 10:07 in Berlin. Ada's meeting "Stand-up" is from 11:00 to 11:30; the room is free from each half hour. */
const NOW = '2026-12-21T09:07:00Z'
const ROOM = '/app/rooms/fhq3/zr-hq-3-1'
const building = useBuilding({ now: NOW })

/** Opens the app on a device in Tokyo, and records the room requests that it sends. */
async function open(address: string, options: Parameters<typeof building.visit>[1] = {}) {
  // Filled by the socket listener for as long as the page lives, and filtered again on each call
  // of requests(), so counts include everything sent since the page was opened.
  const sent: ClientFrame['messages'] = []
  const page = await building.visit(address, {
    as: 'ada',
    timezoneId: 'Asia/Tokyo',
    // The listener must be attached before the page loads, or the frames of the first connection
    // would be missed. Installing the clock, instead of only setting the time, allows tests to
    // jump ahead later.
    before: page => {
      page.on('websocket', socket =>
        socket.on('framesent', ({ payload }) => sent.push(...(JSON.parse(String(payload)) as ClientFrame).messages)),
      )
      return page.clock.install({ time: NOW })
    },
    ...options,
  })
  const requests = (action: string) =>
    sent.filter(({ dataType, actionStr }) => dataType === 'room' && actionStr === action).map(each => each.requestMap)
  return { page, requests }
}

test('books a room with guests and Teams on a phone, after calendar access is granted', async () => {
  // 17:30 UTC is 6:30 PM in Berlin but 2:30 AM on the next day in Tokyo. The date expected below
  // is therefore right only if the form uses the building's zone.
  const [start, end] = ['2026-12-22T17:30:00.000Z', '2026-12-22T18:00:00.000Z']
  const address = `${ROOM}/book?defaultDate=${Date.parse(start)}&defaultDateEnd=${Date.parse(end)}`
  building.control.checkIn('r-bo-1', { isModalShown: true })
  const { page, requests } = await open(address, { as: 'bo', viewport: PHONE })
  await page.getByLabel('Meeting name').fill('Launch review')
  expect(await page.getByLabel('Select Date').innerText()).toBe('December 22, 2026')
  expect(await axeViolations(page)).toEqual([])

  await button(page, 'Add guests').click()
  await button(page, 'Search to add guests OR add email').click()
  const search = page.getByRole('dialog').getByRole('combobox')
  // The first entry finds a colleague by part of the address; the second is a complete outside
  // address, offered as a guest under that same text.
  for (const [text, name] of [
    ['ada@birch', /^Ada /],
    ['dana@tidewater.test', 'dana@tidewater.test'],
  ] as const) {
    await search.fill(text)
    await page.getByRole('option', { name }).first().click()
  }
  expect(await axeViolations(page)).toEqual([])
  await button(page, 'Done').click()
  await button(page, 'Additional details').click()
  // An unfinished link is typed on purpose. Choosing Teams must discard it, so the request carries
  // no link and isOnline is true.
  await page.getByLabel('Add Meeting Link').fill('meet.')
  await page.getByLabel('Teams').check()

  await button(page, 'Complete Booking').click()
  // The popup and the token response are both awaited from before the click that causes them,
  // since either could come too quickly to be caught afterwards.
  const popup = page.waitForEvent('popup')
  await answerPrompt(page, 'Approve')
  const granted = page.waitForResponse('**/calendar/delegate_token')
  await (await popup).getByRole('link', { name: 'Allow' }).click()
  await granted
  // The first submission led only to the calendar permission. Nothing has been booked yet, and the
  // user has to submit again.
  expect(requests('reserve')).toEqual([])

  await button(page, 'Complete Booking').click()
  // The pattern uses \s because browsers may format times with a narrow no-break space before AM
  // or PM.
  await page.getByText(/Your booking from 6:30\sPM to 7:00\sPM has been confirmed/).waitFor()
  await page.getByRole('heading', { name: 'Launch review' }).waitFor()
  // The person who books is added after the chosen guests.
  expect(requests('reserve')).toEqual([
    {
      locationId: 'zr-hq-3-1',
      startDate: start,
      endDate: end,
      title: 'Launch review',
      meetingLink: null,
      attendees: ['ada@birch.test', 'dana@tidewater.test', 'bo@birch.test'],
      isOnline: true,
    },
  ])
})

test('keeps the input after an error; a double click with a lost response books and confirms once', async () => {
  const { page, requests } = await open(`${ROOM}/book`)
  await page.getByLabel('Meeting name').fill('Retro')
  await page.getByLabel('Start time').selectOption({ label: '6:30 PM' })
  await button(page, 'Add guests').click()
  await button(page, 'Complete Booking').scrollIntoViewIfNeeded()
  await page.getByRole('combobox', { name: 'Search to add guests' }).click()
  await page
    .getByRole('option', { name: /@birch/ })
    .first()
    .waitFor()
  // The list covers the submit button.
  const { x, y } = (await button(page, 'Complete Booking').boundingBox())!
  // Clicks by coordinates, because the list lies over the button. The first click picks a guest
  // and closes the list; the second hits the same spot and must not submit the form. The count of
  // two requests further down would be three if it did.
  await page.mouse.dblclick(x + 20, y + 20, { delay: 40 })
  await button(page, /^Remove /).waitFor()
  // The refusal applies to the next submission. The name and time entered must survive it, as the
  // later confirmation and titles show.
  building.control.stream({ dataType: 'room', actionStr: 'reserve', fail: { errorMessage: 'The room is closed.' } })
  await button(page, 'Complete Booking').click()
  await page.getByText('The room is closed.').waitFor()
  await button(page, 'Close').click()

  // A delay of ten minutes means that the answer cannot arrive before the connection is dropped.
  building.control.stream({ dataType: 'room', actionStr: 'reserve', delay: 600_000 })
  await button(page, 'Complete Booking').dblclick()
  // One request was refused and one comes from the double click, which makes two. Dropping the
  // socket then loses the answer, and the booking must be confirmed all the same without a third
  // request.
  await expect.poll(() => requests('reserve').length).toBe(2)
  building.control.dropSockets('ada')
  await page.getByText(/Your booking from 6:30\sPM to 7:00\sPM has been confirmed/).waitFor()
  expect(requests('reserve').map(request => request?.title)).toEqual(['Retro', 'Retro'])
})

test('changing the time keeps guests and link, leaving with changes prompts, and the booking can be cancelled', async () => {
  // The lookup of users gets no answer in this test, so the guests in the request have to come
  // from the booking itself.
  building.control.reply({ path: '/organization/my/users/*', hang: true })
  const { page, requests } = await open('/app/room-bookings')
  await button(page, /^Edit this event/).click()
  await page.getByLabel('End time').selectOption({ label: '11:15 AM' })

  // Going back with a changed end time must ask first. Staying keeps the change, which is then
  // saved.
  await page.evaluate(() => history.back())
  await button(page, "No, I'll keep editing").click()
  await button(page, 'Confirm').click()
  await page.getByText('Changes to the booking "Stand-up" have been saved.').waitFor()
  // 11:15 AM in Berlin is 10:15 UTC. The link and the guests were not touched in the form and must
  // be sent along, or the update would drop them.
  expect(requests('update')).toMatchObject([
    {
      reservationId: 'r-ada-room',
      endDate: '2026-12-21T10:15:00.000Z',
      meetingLink: 'https://meet.birch.test/#/room/ada@birch.test',
      attendees: ['bo@birch.test', 'dana@tidewater.test', 'ada@birch.test', 'scheduler+hq@birch.test'],
    },
  ])

  await button(page, /^Edit this event/).click()
  await page.getByLabel('Meeting name').fill('Unsaved')
  await page.getByLabel('Start time').selectOption({ label: '6:30 PM' })
  await page.getByLabel('Select Date').click()
  await page.getByRole('button', { name: 'December 23, 2026' }).click()
  // Joins the selected labels of all lists. The s flag lets the dot match line breaks between
  // them, so the pattern checks that start and end survive the change of day.
  const times = (await page.locator('select option:checked').allInnerTexts()).join()
  expect(times).toMatch(/6:30\sPM.*7:00\sPM/s)
  await button(page, 'Cancel').click()
  await button(page, 'Discard Changes').click()

  // This list shows the device's time: 10:00 to 10:15 UTC is 7:00 to 7:15 PM in Tokyo. It also
  // proves that the discarded start of 6:30 PM was not saved.
  await page.getByText(/7:00\sPM - 7:15\sPM/).waitFor()
  expect(await axeViolations(page)).toEqual([])
  await button(page, /^Cancel this event/).click()
  await button(page, 'Yes, cancel this room booking.').click()
  await page.getByText('You currently have no upcoming booked rooms in Auralo.').waitFor()
})

test('renaming a meeting outside the opening hours keeps its hours, and the end chosen on another device', async () => {
  // 17:00 to 19:00 UTC is 6:00 to 8:00 PM in Berlin. The form has to offer these hours although
  // new bookings could not use them.
  building.control.book('ada', 'zr-works-2-2', '2026-12-21T17:00:00Z', '2026-12-21T19:00:00Z')
  // Two devices of the same user edit the same booking. The later of the two bookings is opened
  // through last().
  const [first, second] = [await open('/app/room-bookings'), await open('/app/room-bookings')]
  for (const { page } of [first, second])
    await button(page, /^Edit this event/)
      .last()
      .click()
  await first.page.getByLabel('Meeting name').fill('Wrap-up')
  await second.page.getByLabel('End time').selectOption({ label: '6:45 PM' })
  await button(second.page, 'Confirm').click()
  await second.page.getByText('have been saved').waitFor()

  // The first device has to receive the new end while its own unsaved title stays. Confirming
  // earlier would not show whether the change had been merged.
  await expect.poll(() => first.page.getByLabel('End time').locator('option:checked').innerText()).toMatch(/^6:45/)
  await button(first.page, 'Confirm').click()
  await first.page.getByText('Changes to the booking "Wrap-up" have been saved.').waitFor()
  // The start is unchanged, and 6:45 PM in Berlin is 17:45 UTC.
  const hours = { startDate: '2026-12-21T17:00:00.000Z', endDate: '2026-12-21T17:45:00.000Z' }
  expect(first.requests('update')).toMatchObject([{ ...hours, title: 'Wrap-up' }])
})

test('submitted or chosen times that somebody else books are cleared until the user picks again', async () => {
  const { page, requests } = await open('/app/rooms/fhq3/zr-hq-3-2/book')
  const start = page.getByLabel('Start time')
  const submit = button(page, 'Complete Booking')
  building.control.stream({ dataType: 'room', actionStr: 'reserve', fail: { errorMessage: 'Taken.' } })
  await submit.click()
  await page.getByText('Taken.').waitFor()
  // Covers 10:00 to 10:30 in Berlin and so the default start of 10:07, which was just submitted.
  // The button must be disabled instead of moving silently to another time.
  building.control.book('bo', 'zr-hq-3-2', '2026-12-21T09:00:00Z', '2026-12-21T09:30:00Z')
  await expect.poll(() => submit.isDisabled()).toBe(true)

  await start.selectOption({ label: '10:45 AM' })
  await page.getByLabel('End time').selectOption({ label: '12:00 PM' })
  // Covers 10:30 to 11:00 and overlaps the chosen start of 10:45.
  building.control.book('bo', 'zr-hq-3-2', '2026-12-21T09:30:00Z', '2026-12-21T10:00:00Z')
  await expect.poll(() => submit.isDisabled()).toBe(true)
  // The clock moves from 10:07 to 11:02, when the room is free again. The form shows the new time
  // but must stay disabled, since the user has not chosen it.
  await page.clock.fastForward('55:00')
  await expect.poll(() => start.innerText()).toMatch(/^\s*11:02/)
  expect(await submit.isDisabled()).toBe(true)

  await start.selectOption({ label: '11:15 AM' })
  await submit.click()
  await page.getByText(/Your booking from 11:15\sAM to 12:00\sPM has been confirmed/).waitFor()
  // The refused and the confirmed submission; none was sent while the times were cleared.
  expect(requests('reserve')).toHaveLength(2)
})

test('the default end time stays fixed when the default start time advances with the clock', async () => {
  const { page } = await open('/app/rooms/fhq3/zr-hq-3-2/book')
  const chosen = (label: string) => page.getByLabel(label).locator('option:checked').innerText()
  const end = await chosen('End time')
  // Nine minutes take the start from 10:07 to 10:16. The end is read before the jump and must be
  // the same after it.
  await page.clock.fastForward('09:00')
  await expect.poll(() => chosen('Start time')).toMatch(/^10:16/)
  expect(await chosen('End time')).toBe(end)
})

test('a response that arrives after the user has left shows its toast and does not navigate', async () => {
  const { page, requests } = await open(`${ROOM}/booking/r-ada-room`)
  await page.getByLabel('Meeting name').fill('<b>Sync</b>')
  // The token reply keeps the save waiting, so the user can leave the form before it completes.
  // The update must still be sent once, while the address stays on the page the user went to.
  const release = building.hold({ path: '/calendar/delegate_token/zr-hq-3-1' })
  await button(page, 'Confirm').click()
  await page.getByRole('tab', { name: 'Temperature' }).click()
  await page.waitForURL('**/app/temperature')
  release()
  await page.getByText('Changes to the booking').waitFor()
  expect(requests('update')).toHaveLength(1)
  expect(page.url()).toContain('/app/temperature')
})

test("a link to another building's room shows that building's hours, and keeps the input while the user moves", async () => {
  const { page } = await open('/app/rooms/fbay9/zr-bay-9-1/book')
  await page.getByText('Harbor Point - Floor 9').waitFor()
  const start = page.getByLabel('Start time').locator('option:checked')
  // The first time on offer follows the opening hours of the linked building, not those of the
  // building where the user is.
  expect(await start.innerText()).toMatch(/^8:30\sAM/)
  expect(building.control.requests('/building/hq/zone/*').filter(({ method }) => method === 'POST')).toEqual([])

  await page.getByLabel('Meeting name').fill('Handover')
  // Moves the user to a third building while the form is open. The request for that location's
  // notices shows that the app has noticed the move; the typed name and the offered start must
  // both outlast it.
  building.control.place('ada', 'za-pav-1-1')
  const notices = page.waitForRequest(/notifications\/location.*building_id=b-pav&floor_id=fpav1/)
  await page.clock.fastForward('02:00')
  await notices
  expect(await page.getByLabel('Meeting name').inputValue()).toBe('Handover')
  expect(await start.innerText()).toMatch(/^8:30\sAM/)
})

test('shows the load error, not "not bookable" or an empty list, when a subscription is refused', async () => {
  // The bookings list fails once and recovers after "Try Again". The room's own subscription is
  // still refused when the form opens, so the form has to offer "Try Again" too.
  building.control.stream({ dataType: 'room', actionStr: 'retrieve', fail: {}, times: 0 })
  building.control.stream({ dataType: 'user_reservations', actionStr: 'retrieve', fail: {} })
  const { page } = await open('/app/room-bookings')
  await button(page, 'Try Again').click()
  await button(page, /^Edit this event/).click()
  await button(page, 'Try Again').waitFor()
})

test("the reroute address is replaced by the page of the user's room", async () => {
  const { page } = await open('/app/room-bookings')
  await page.getByText('Stand-up').waitFor()
  await page.goto(new URL('/app/rooms/book', page.url()).href)
  await page.getByLabel('Meeting name').waitFor()
  expect(page.url()).toContain(`${ROOM}/book`)
  // Going back leads to the bookings list, which shows that the reroute address left no history
  // entry. Otherwise the user would be sent forward again.
  await page.goBack()
  await page.getByText('Upcoming Booked Rooms in Auralo').waitFor()
})

test('the search stays open when a changed booking is saved meanwhile', async () => {
  const { page } = await open('/app/room-bookings')
  await button(page, /^Edit this event/).click()
  await page.getByLabel('Meeting name').fill('Retro')
  // Both the reply and the pushed change come a second late, so the search is open by the time the
  // booking is saved.
  building.control.stream({ dataType: 'room', actionStr: 'update', delay: 1000 })
  building.control.pushDelay(1000)
  await button(page, 'Confirm').click()
  const search = page.locator('#auralo-search-input')
  await search.fill('oak')
  await page.getByText('Changes to the booking').waitFor()
  // A navigation that should not happen cannot be awaited, so the test gives it a short time to
  // occur before checking that the search text and address are unchanged.
  await page.waitForTimeout(300)
  expect([await search.inputValue(), page.url()]).toEqual(['oak', expect.stringContaining('/edit?q=1')])
})

test('a room chosen in the search on the reroute page opens on the map', async () => {
  building.control.place('ada', 'za-hq-3-2')
  // A fake clock would delay the focus on the page of the user's new room, which closes the search.
  const page = await building.visit('/app/rooms/book', { as: 'ada' })
  // The room page has to be in place before the search is used, because its arrival would take the
  // focus away from the search.
  await page.locator('.non-meeting-room').waitFor()
  await page.locator('#auralo-search-input').fill('oak 5')
  await button(page, 'Oak 5').click()
  await page.waitForURL('**/app/location')
})
