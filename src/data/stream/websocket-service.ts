import { trackEvent } from '../../base/analytics'
import { http } from '../../base/http'
import type { ClientFrame, DataType } from '../../base/records/stream'
import { deepEqual } from '../../base/utils/object-utils'
import { dataSetKey, applyReply } from './data-sets'
import { Heartbeat } from './heartbeat'
import type { ReconnectingSocket } from './reconnecting-socket'
import {
  ping,
  parseReplies,
  SESSION_ENDED,
  StreamError,
  toMessage,
  type Message,
  type StreamAction,
  type StreamData,
  type StreamReply,
} from './messages'
import { randomId } from './random-id'

const TIMEOUT = 120_000
/**
 * For a request that was in flight when its socket closed. Its response is lost, but the server may still carry it out.
 */
const ORPHAN_TIMEOUT = 10_000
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
  /** The transaction id of the latest subscribe message. */
  transId: string
  timer: number
  /** Set by the first response. */
  dataSet?: string
  data?: StreamData | undefined
}

/** The app's single WebSocket connection. Carries request/response actions and subscriptions to live data. */
class WebsocketService {
  #socket: ReconnectingSocket | undefined
  #lifetime = new AbortController()
  #lastMessageAt: Date | undefined
  readonly #requests = new Map<string, Request>()
  readonly #subscriptions = new Set<Subscription>()
  readonly #heartbeat = new Heartbeat({
    ping: () => this.#send([ping]),
    onTimeout: () => this.#socket?.open(),
  })

  /**
   * Opens the connection. Requests made earlier are queued until it is open. The caller supplies the socket class,
   * which keeps its library out of the first screen.
   */
  initialize(Socket: typeof ReconnectingSocket) {
    if (this.#socket) return
    const address = `${http.server || location.origin}/wsapi/`.replace(/^http/, 'ws')
    this.#socket = new Socket(address, {
      onOpen: () => this.#resubscribe(),
      onClose: () => this.#heartbeat.stop(),
      onMessage: text => this.#onMessage(text),
    })
    this.#socket.open()
    this.#lifetime = new AbortController()
    const { signal } = this.#lifetime
    window.addEventListener('online', () => this.#checkConnection(), { signal })
    document.addEventListener('visibilitychange', () => document.hidden || this.#checkConnection(), { signal })
    const check = setInterval(() => this.#reportSilence(), LONG_SILENCE)
    signal.addEventListener('abort', () => clearInterval(check))
  }

  /** Closes the connection, rejects pending requests and drops all subscriptions. */
  reset() {
    this.#lifetime.abort()
    this.#heartbeat.stop()
    this.#socket?.close()
    this.#socket = undefined
    this.#lastMessageAt = undefined
    for (const transId of [...this.#requests.keys()]) this.#take(transId)?.reject(new StreamError(SESSION_ENDED))
    for (const { timer } of this.#subscriptions) clearTimeout(timer)
    this.#subscriptions.clear()
  }

  /** Sets how long the socket may be idle before a ping, in ms. Without an argument, restores the default. */
  setTimeoutDuration(duration?: unknown) {
    this.#heartbeat.setPeriod(duration)
  }

  /** Resolves with the server's reply. An array of actions is sent in one frame. */
  doAction(action: StreamAction): Promise<StreamReply>
  doAction(actions: StreamAction[]): Promise<StreamReply[]>
  doAction(actions: StreamAction | StreamAction[]): Promise<StreamReply | StreamReply[]> {
    const replies = Array.isArray(actions)
      ? Promise.all(actions.map(action => this.#request(action)))
      : this.#request(actions)
    this.#sendWaiting()
    return replies
  }

  /**
   * Calls `onData` with the initial data and after each change, also across reconnects. Calls `failed` if the server
   * rejects the subscription or it times out. Returns an unsubscribe function.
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
      const timer = this.#startTimeout(transId, TIMEOUT)
      this.#requests.set(transId, { message: toMessage(action, transId), sent: false, timer, resolve, reject })
    })
  }

  #startTimeout(transId: string, duration: number) {
    return window.setTimeout(() => this.#take(transId)?.reject(new StreamError('Server timeout')), duration)
  }

  /** Removes a pending request, so that it is no longer sent. The caller must resolve or reject it. */
  #take(transId: string): Request | undefined {
    const request = this.#requests.get(transId)
    clearTimeout(request?.timer)
    this.#requests.delete(transId)
    return request
  }

  /** While disconnected this only starts the timeout; all subscriptions are sent again when the socket opens. */
  #sendSubscribe(subscription: Subscription) {
    clearTimeout(subscription.timer)
    subscription.transId = randomId()
    subscription.timer = window.setTimeout(() => this.#fail(subscription), TIMEOUT)
    this.#send([toMessage(subscription.action, subscription.transId)])
  }

  /** Clears the cached data, so that the next response reaches `onData` even if it is unchanged. */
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
    for (const [transId, { sent }] of this.#requests) if (sent) this.#startTimeout(transId, ORPHAN_TIMEOUT)
    this.#sendWaiting()
    for (const subscription of this.#subscriptions) this.#sendSubscribe(subscription)
  }

  /** Reconnects or pings immediately. Called when the page becomes visible or the network comes back. */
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
    const subscriber = [...this.#subscriptions].find(subscription => subscription.transId === transId)
    if (actionStr.includes('_FAIL')) {
      request?.reject(new StreamError(actionStr, responseMap))
      if (subscriber) this.#fail(subscriber)
      return
    }
    request?.resolve(reply)
    if (!['RETRIEVED', 'CHANGED', 'PATCH'].includes(actionStr)) return
    if (request && isPartialReply(request.message, responseMap)) return

    const dataSet = dataSetKey(reply)
    if (subscriber) {
      clearTimeout(subscriber.timer)
      subscriber.dataSet = dataSet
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

/**
 * A filtered retrieve whose reply lacks `hashableMap` looks like the full data set, so it must not reach subscribers.
 */
const isPartialReply = ({ actionStr, requestMap = {} }: Message, { hashableMap }: StreamData) =>
  actionStr === 'retrieve' && Object.keys(requestMap).length > 0 && !hashableMap

export const websocketService = new WebsocketService()
