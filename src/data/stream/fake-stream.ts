import { vi } from 'vitest'
import type { ClientFrame, DataType } from '../../base/records/stream'
import type { Message, StreamData } from './messages'
import { websocketService } from './websocket-service'

/** For tests of what lives on the stream: plays the server's end of it. Needs fake timers. */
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
  const say = (frame: unknown, socket = newest()) =>
    socket.dispatchEvent(
      new MessageEvent('message', { data: typeof frame === 'string' ? frame : JSON.stringify(frame) }),
    )

  return {
    sockets,
    say,
    /** The frames that came over the newest connection. */
    frames: () => newest().frames,
    messages: () => newest().frames.flat(),
    /** Lets the app connect, for the first time or again. */
    async connect() {
      websocketService.initialize()
      window.dispatchEvent(new Event('online'))
      await vi.advanceTimersByTimeAsync(0)
      newest().readyState = 1
      newest().dispatchEvent(new Event('open'))
    },
    drop() {
      newest().readyState = 3
      newest().dispatchEvent(new CloseEvent('close', { code: 1006 }))
    },
    answer: ({ dataType, transMap }: Message, responseMap: StreamData, actionStr = 'RETRIEVED') =>
      say({ replies: [{ dataType, actionStr, transMap, responseMap }] }),
    push: (dataType: DataType, responseMap: StreamData, actionStr = 'CHANGED') =>
      say({ replies: [{ dataType, actionStr, responseMap }] }),
  }
}
