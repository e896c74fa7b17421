/*
 * Sends the notification requests and gives the list replies a type. Both list calls go through
 * one helper, which parses the reply against a schema and strips the outer wrapper, so callers
 * receive the notifications together with their unread total.
 */
import { fallback, looseObject, number, string } from 'valibot'
import { flag, id, listOf, parsePartialReply } from '../../base/parse-reply'
import { request } from '../../base/http'
import type { Id } from '../../base/records/common'
import type { NoticeList } from '../../base/records/people'

/**
 * A missing or mistyped field becomes unread or empty text instead of spoiling the notice; the id
 * has no such fallback.
 */
const notice = looseObject({
  obfuscated_id: id,
  is_read: fallback(flag, false),
  notification_level: fallback(string(), ''),
  headline: fallback(string(), ''),
  body: fallback(string(), ''),
})
const list = looseObject({
  notifications_data: looseObject({ notifications: listOf(notice), total_unread_notifications: fallback(number(), 0) }),
})

export type Notices = NoticeList['notifications_data']
export type Notice = Notices['notifications'][number]

/** An unknown id is empty, except for the floor, where it is "null". */
export type NoticePlace = Record<'portfolio_id' | 'building_id' | 'floor_id' | 'location_id', Id>

async function fetch(path: string): Promise<Notices> {
  return parsePartialReply<NoticeList>(list, await request('json', 'GET', `/api/v1/notifications/${path}`))
    .notifications_data
}

export const notificationsApi = {
  fetchGlobal: () => fetch('global/'),

  // URLSearchParams encodes the values, so an "&" inside an id cannot split the query.
  fetchLocation: (place: NoticePlace) => fetch(`location?${new URLSearchParams({ ...place }).toString()}`),

  markRead: (noticeId: Id) =>
    request('json', 'POST', '/api/v1/notifications/mark_read', { body: { notification_ids: [noticeId] } }),
}
