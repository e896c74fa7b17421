import { fallback, looseObject, optional, string } from 'valibot'
import { anyRecord, listOf, parsePartialReply } from '../../base/parse-reply'
import type { ClientFrame, DataType, ServerFrame, StreamFailure } from '../../base/records/stream'

export type Message = ClientFrame['messages'][number]
export type StreamReply = ServerFrame['replies'][number]
export type StreamData = StreamReply['responseMap']

export interface StreamAction {
  action: string
  dataType: DataType
  params?: object
}

/** The error message of the requests that were pending when the session ended. */
export const SESSION_ENDED = 'websockets reset'

/** A failed stream request. If the server rejected it, `responseMap` has an error message for the user. */
export class StreamError extends Error {
  constructor(
    message: string,
    readonly responseMap: Partial<StreamFailure> = {},
  ) {
    super(message)
  }

  /** False if no response arrived. The server may have carried out the request then. */
  get isRejection() {
    return this.message.includes('_FAIL')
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
      actionStr: string(),
      transMap: fallback(looseObject({ transId: optional(string()) }), {}),
      responseMap: fallback(anyRecord, {}),
    }),
  ),
})

/** Skips malformed replies and keeps the others. An unparsable frame is logged and yields none. */
export function parseReplies(text: string): StreamReply[] {
  try {
    return parsePartialReply<ServerFrame>(frame, JSON.parse(text)).replies
  } catch (error) {
    console.error(error)
    return []
  }
}
