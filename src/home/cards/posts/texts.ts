/**
 * English texts of the post cards. `formatPostTime` fills in the `{time}` of `today`.
 */
export const texts = {
  seeMore: 'See More',
  viewConversation: 'View Conversation',
  hasAttachment: 'Has attachment, view conversation',
  openInPellamy: 'Open in Pellamy',
  today: 'Today, {time}',
} as const
