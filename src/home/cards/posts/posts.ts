/*
 * Reads the content of two kinds of post feed and shapes it for display. Both readers share the
 * `feed` fields, limit the number of posts and return a title, subtitle, link and posts. The first
 * formats its times at once, while the second returns them in milliseconds, the unit
 * `formatPostTime` takes.
 */
import { fallback, looseObject } from 'valibot'
import { flag, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { t } from '../../../base/translator'
import { numeric, recordOf, text } from '../../../kit/cards/card-content'
import { texts } from './texts'

const SHOWN_POSTS = 3
/**
 * Spread into both content shapes, so a change here affects both feeds.
 */
const feed = { title: text, subtitle: text, button: recordOf({ url: text }) }

const yammerContent = recordOf({
  ...feed,
  posts: listOf(
    looseObject({
      text,
      hasAttachment: fallback(flag, false),
      datetime: text,
      userName: text,
      userIconUrl: text,
      conversationUrl: text,
    }),
  ),
})

/** Keeps the first posts that have a text or an attachment. */
export function readYammer(card: HomeCard) {
  const { title, subtitle, button, posts } = parseReply(yammerContent, card.content)
  // Filters before it cuts, so that empty posts do not use up places. A post with only an
  // attachment stays, with an empty text.
  const shown = posts.filter(post => post.text || post.hasAttachment).slice(0, SHOWN_POSTS)
  return {
    title,
    subtitle,
    url: button.url,
    posts: shown.map(post => ({ ...post, dateString: dateFormatters.fullDateAndTime(Date.parse(post.datetime)) })),
  }
}

const pellamyContent = recordOf({
  ...feed,
  records: listOf(
    looseObject({
      author_initials: text,
      header: text,
      short_text: text,
      creation_date: recordOf({ seconds: numeric }),
      relative_url: text,
    }),
  ),
})

/**
 * Takes the first records as they come, without a filter. Creation times arrive in seconds and are
 * multiplied by 1000. The link of a post is the button's URL plus "detail?id=" and the post's own
 * part, so the button's URL must end where "detail" can follow. Without a button URL the post's
 * link is empty too.
 */
export function readPellamy(card: HomeCard) {
  const { title, subtitle, button, records } = parseReply(pellamyContent, card.content)
  const posts = records.slice(0, SHOWN_POSTS).map(post => ({
    ...post,
    postedAt: post.creation_date.seconds * 1000,
    url: button.url && `${button.url}detail?id=${post.relative_url}`,
  }))
  return { title, subtitle, url: button.url, posts }
}

/** In the device's time zone. */
export function formatPostTime(postedAt: Ms, now: Ms): string {
  // Compares calendar days, not a span of 24 hours: at 0:10, a post from 23:59 is not from today.
  // An invalid time never equals a valid day, so it takes the branch with the date.
  const isToday = new Date(postedAt).toDateString() === new Date(now).toDateString()
  if (!isToday) return dateFormatters.monthDateAndTime(postedAt)
  return t(texts.today, { time: dateFormatters.timeString(postedAt) })
}
