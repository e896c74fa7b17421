import { trackEvent } from '../../base/analytics'
import { http } from '../../base/http'
import type { ClientFrame, DataType } from '../../base/records/stream'
import { deepEqual } from '../../base/utils/object-utils'
import { dataSetKey, applyReply } from './data-sets'
import { Heartbeat } from './heartbeat'
import { ReconnectingSocket } from './reconnecting-socket'
import {
  ping,
  parseReplies,
  StreamError,
  toMessage,
  type Message,
  type StreamAction,
  type StreamData,
  type StreamReply,
} from './messages'
import { randomId } from './random-id'

const TIMEOUT = 120_000
const LONG_SILENCE = 300_000

interface Request {
  message: Message
  sent: boolean
  timer: number
  resolve: (reply: StreamReply) => void
  reject: (error: StreamError) => void
}

interface Subscription {
  action: StreamAction
  onData: (data: StreamData) => void
  failed: () => void
  /** The newest time that it was asked. */
  transId: string
  timer: number
  /** Known from the first answer on. */
  dataSet?: string
  data?: StreamData | undefined
}

/** The app's one live connection: requests with one answer each, and data that come again whenever they change. */
class WebsocketService {
  #socket: ReconnectingSocket | undefined
  #end = new AbortController()
  #lastMessageAt: Date | undefined
  readonly #requests = new Map<string, Request>()
  readonly #subscriptions = new Set<Subscription>()
  readonly #heartbeat = new Heartbeat({
    ask: () => this.#send([ping]),
    giveUp: () => this.#socket?.open(),
  })

  /** Opens the stream; whatever was asked before then waits for it. */
  initialize() {
    if (this.#socket) return
    const address = `${http.server || location.origin}/wsapi/`.replace(/^http/, 'ws')
    this.#socket = new ReconnectingSocket(address, {
      onOpen: () => this.#resubscribe(),
      onClose: () => this.#heartbeat.stop(),
      onMessage: text => this.#onMessage(text),
    })
    this.#socket.open()
    this.#end = new AbortController()
    const { signal } = this.#end
    window.addEventListener('online', () => this.#checkConnection(), { signal })
    document.addEventListener('visibilitychange', () => document.hidden || this.#checkConnection(), { signal })
    const check = setInterval(() => this.#reportSilence(), LONG_SILENCE)
    signal.addEventListener('abort', () => clearInterval(check))
  }

  /** Ends the stream and everything that was asked for. */
  reset() {
    this.#end.abort()
    this.#heartbeat.stop()
    this.#socket?.close()
    this.#socket = undefined
    this.#lastMessageAt = undefined
    for (const transId of [...this.#requests.keys()]) this.#take(transId)?.reject(new StreamError('websockets reset'))
    for (const { timer } of this.#subscriptions) clearTimeout(timer)
    this.#subscriptions.clear()
  }

  /** How many milliseconds the line may be quiet before it is tried; without a number, as at the start. */
  setTimeoutDuration(duration?: unknown) {
    this.#heartbeat.setPeriod(duration)
  }

  /** Settles with the answer. Several actions go out together. */
  doAction(action: StreamAction): Promise<StreamReply>
  doAction(actions: StreamAction[]): Promise<StreamReply[]>
  doAction(actions: StreamAction | StreamAction[]): Promise<StreamReply | StreamReply[]> {
    const answers = Array.isArray(actions)
      ? Promise.all(actions.map(action => this.#request(action)))
      : this.#request(actions)
    this.#sendWaiting()
    return answers
  }

  /**
   * Hears the data as soon as they are there and whenever their content changes, across all connections; the result
   * ends it. `failed` tells that for now nothing comes.
   */
  subscribe(
    dataType: DataType,
    onData: (data: StreamData) => void,
    { params = {}, failed = () => {} }: { params?: object; failed?: () => void } = {},
  ): () => void {
    const action = { action: 'retrieve', dataType, params: { ...params, subscribe: true } }
    const subscription: Subscription = { action, onData, failed, transId: '', timer: 0 }
    this.#subscriptions.add(subscription)
    this.#sendSubscribe(subscription)
    return () => {
      if (!this.#subscriptions.delete(subscription)) return
      clearTimeout(subscription.timer)
      this.#send([toMessage({ ...action, action: 'unsubscribe' }, randomId())])
    }
  }

  #request(action: StreamAction): Promise<StreamReply> {
    const transId = randomId()
    return new Promise((resolve, reject) => {
      const timer = window.setTimeout(() => this.#take(transId)?.reject(new StreamError('Server timeout')), TIMEOUT)
      this.#requests.set(transId, { message: toMessage(action, transId), sent: false, timer, resolve, reject })
    })
  }

  /** Whoever takes a request settles it; it cannot be sent any more. */
  #take(transId: string): Request | undefined {
    const request = this.#requests.get(transId)
    clearTimeout(request?.timer)
    this.#requests.delete(transId)
    return request
  }

  /** While there is no connection this only begins the wait: the next one asks for everything. */
  #sendSubscribe(subscription: Subscription) {
    clearTimeout(subscription.timer)
    subscription.transId = randomId()
    subscription.timer = window.setTimeout(() => this.#fail(subscription), TIMEOUT)
    this.#send([toMessage(subscription.action, subscription.transId)])
  }

  /** The next answer is news then, even if it says the same as before. */
  #fail(subscription: Subscription) {
    clearTimeout(subscription.timer)
    subscription.data = undefined
    subscription.failed()
  }

  #send(messages: Message[]) {
    if (!this.#socket?.isOpen || !messages.length) return
    this.#heartbeat.sent()
    this.#socket.send(JSON.stringify({ messages } satisfies ClientFrame))
  }

  #sendWaiting() {
    if (!this.#socket?.isOpen) return
    const waiting = [...this.#requests.values()].filter(request => !request.sent)
    for (const request of waiting) request.sent = true
    this.#send(waiting.map(({ message }) => message))
  }

  #resubscribe() {
    this.#heartbeat.received()
    this.#sendWaiting()
    for (const subscription of this.#subscriptions) this.#sendSubscribe(subscription)
  }

  /** Somebody looks at the page again, or the network is back: whether the line still lives has to show now. */
  #checkConnection() {
    if (this.#socket?.isDown) this.#socket.open()
    else this.#send([ping])
  }

  #onMessage(text: string) {
    this.#heartbeat.received()
    this.#lastMessageAt = new Date()
    for (const reply of parseReplies(text)) {
      try {
        this.#receive(reply)
      } catch (error) {
        console.error(error)
      }
    }
  }

  #receive(reply: StreamReply) {
    const { actionStr, responseMap } = reply
    const transId = reply.transMap?.transId
    const request = transId ? this.#take(transId) : undefined
    const asked = [...this.#subscriptions].find(subscription => subscription.transId === transId)
    if (actionStr.includes('_FAIL')) {
      request?.reject(new StreamError(actionStr, responseMap))
      if (asked) this.#fail(asked)
      return
    }
    request?.resolve(reply)
    if (!['RETRIEVED', 'CHANGED', 'PATCH'].includes(actionStr)) return
    if (request && isPartialReply(request.message, responseMap)) return

    const dataSet = dataSetKey(reply)
    if (asked) {
      clearTimeout(asked.timer)
      asked.dataSet = dataSet
    }
    for (const subscription of this.#subscriptions) {
      if (subscription.dataSet !== dataSet) continue
      const data = applyReply(subscription.data, reply)
      if (!data || deepEqual(subscription.data, data)) continue
      subscription.data = data
      subscription.onData(data)
    }
  }

  #reportSilence() {
    if (this.#lastMessageAt && Date.now() - this.#lastMessageAt.getTime() <= LONG_SILENCE) return
    trackEvent('Error', {
      'Error Name': 'Websockets: Reply Timeout',
      'Error Message': 'The server sent us no WS messages in the last 5 minutes',
      'Last Message': this.#lastMessageAt?.toUTCString() ?? 'none',
    })
  }
}

/** Part of the data, for whoever asked, though the answer does not say so: nobody else may take it for the whole. */
const isPartialReply = ({ actionStr, requestMap = {} }: Message, { hashableMap }: StreamData) =>
  actionStr === 'retrieve' && Object.keys(requestMap).length > 0 && !hashableMap

/** The one that the whole app shares. */
export const websocketService = new WebsocketService()
