/*
 * Lets a test play the server: it captures the frames that the app sends and dispatches open,
 * message and close events on the newest socket. `connect` must come first, since the other
 * helpers act on a socket that exists only after it.
 */
import { vi } from 'vitest'
import type { ClientFrame, DataType } from '../../base/records/stream'
import type { Message, StreamData } from './messages'
import { ReconnectingSocket } from './reconnecting-socket'
import { websocketService } from './websocket-service'

/** Test helper that stubs WebSocket and acts as the stream's server. Requires fake timers. */
export function fakeStream() {
  const sockets: FakeSocket[] = []
  class FakeSocket extends EventTarget {
    readyState = 0
    readonly frames: Message[][] = []

    constructor(readonly url: string) {
      super()
      sockets.push(this)
    }
    send(text: string) {
      this.frames.push((JSON.parse(text) as ClientFrame).messages)
    }
    close() {
      this.readyState = 3
    }
  }
  vi.stubGlobal('WebSocket', FakeSocket)
  websocketService.reset()
  const newest = () => sockets.at(-1)!
  // A string goes out unchanged, so a test can also send invalid JSON.
  const sendFrame = (frame: unknown, socket = newest()) =>
    socket.dispatchEvent(
      new MessageEvent('message', { data: typeof frame === 'string' ? frame : JSON.stringify(frame) }),
    )

  return {
    sockets,
    sendFrame,
    /** The frames that the app sent over the latest connection. */
    frames: () => newest().frames,
    messages: () => newest().frames.flat(),
    /** Opens the app's connection, or reopens it after `drop`. */
    async connect() {
      websocketService.initialize(ReconnectingSocket)
      window.dispatchEvent(new Event('online'))
      // Runs the timers and promises that are already due, so that `newest()` finds the new
      // socket.
      await vi.advanceTimersByTimeAsync(0)
      // Set before the event, because handlers may read the state while it is dispatched.
      newest().readyState = 1
      newest().dispatchEvent(new Event('open'))
    },
    drop() {
      newest().readyState = 3
      newest().dispatchEvent(new CloseEvent('close', { code: 1006 }))
    },
    // Echoes the message's `transMap`, so the reply carries the `transId` of its request; `push`
    // sends none.
    respond: ({ dataType, transMap }: Message, responseMap: StreamData, actionStr = 'RETRIEVED') =>
      sendFrame({ replies: [{ dataType, actionStr, transMap, responseMap }] }),
    push: (dataType: DataType, responseMap: StreamData, actionStr = 'CHANGED') =>
      sendFrame({ replies: [{ dataType, actionStr, responseMap }] }),
  }
}
