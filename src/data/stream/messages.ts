import { fallback, looseObject, nullish, string } from 'valibot'
import { anyRecord, listOf, parseReply } from '../../base/parse-reply'
import type { ClientFrame, DataType, ServerFrame, StreamFailure } from '../../base/records/stream'

export type Message = ClientFrame['messages'][number]
export type StreamReply = ServerFrame['replies'][number]
export type StreamData = StreamReply['responseMap']

export interface StreamAction {
  action: string
  dataType: DataType
  params?: object
}

/** A request on the stream that came to nothing. Where the server refused it, it brings words for the user. */
export class StreamError extends Error {
  constructor(
    message: string,
    readonly responseMap: Partial<StreamFailure> = {},
  ) {
    super(message)
  }
}

export const ping: Message = { actionStr: 'ping', transMap: { apiVersion: 1 } }

export const toMessage = ({ action, dataType, params }: StreamAction, transId: string): Message => ({
  actionStr: action,
  dataType,
  requestMap: { ...params },
  transMap: { transId, apiVersion: 1 },
})

const frame = looseObject({
  replies: listOf(
    looseObject({
      dataType: string(),
      actionStr: string(),
      transMap: fallback(looseObject({ transId: nullish(string()) }), {}),
      responseMap: fallback(anyRecord, {}),
    }),
  ),
})

/** What cannot be read says nothing, but keeps nothing else from being heard. */
export function parseReplies(text: string): StreamReply[] {
  try {
    return parseReply<ServerFrame>(frame, JSON.parse(text)).replies
  } catch (error) {
    console.error(error)
    return []
  }
}
