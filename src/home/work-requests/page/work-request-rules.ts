import { looseObject } from 'valibot'
import { id, listOf, parseReply } from '../../../base/parse-reply'
import type { WorkRequestConfig } from '../../../data/status/status-api-poller'
import { useWorkRequest } from '../../../data/work-request/work-request-store'
import { text } from '../../../kit/cards/card-content'

const tagList = listOf(looseObject({ value: id, text }))

/** Opening the page switches the user to the room zone at the same position, which is not a change of location. */
const hasMoved = (from: WorkRequestConfig, to: WorkRequestConfig) =>
  from.zoneID !== undefined && to.zoneID !== from.zoneID && to.zoneID !== (from.roomZoneID ?? from.zoneID)

/** Copies a status response's configuration into the form. The input is kept unless the user has moved. */
export function applyWorkRequestConfig(config: WorkRequestConfig, previous: WorkRequestConfig = {}) {
  const form = useWorkRequest()
  if (hasMoved(previous, config)) form.resetForm()
  form.updateFormConfig({
    allowAnonymous: Boolean(config.allow_anonymous),
    requireComment: Boolean(config.description_required),
    tags: parseReply(tagList, config.tags).map(tag => ({ ...tag, selected: form.selectedTags.includes(tag.value) })),
  })
}

export function isComplete(selectedTags: readonly string[], comment: string, requireComment: boolean) {
  if (selectedTags.includes('other')) return comment.trim() !== ''
  return selectedTags.length > 0 && (!requireComment || comment !== '')
}
