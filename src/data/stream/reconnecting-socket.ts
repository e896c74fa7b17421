import ReconnectingWebSocket from 'partysocket/ws'

interface SocketHandlers {
  onOpen: () => void
  onClose: () => void
  onMessage: (text: string) => void
}

/** The line to the server, which mends itself after growing waits. What is said while it is not open is lost. */
export class ReconnectingSocket {
  #socket: ReconnectingWebSocket | undefined

  constructor(
    private readonly url: string,
    private readonly handlers: SocketHandlers,
  ) {}

  get isOpen(): boolean {
    return this.#socket?.readyState === ReconnectingWebSocket.OPEN
  }

  /** It waits for its next attempt. */
  get isDown(): boolean {
    return (this.#socket?.readyState ?? 0) >= ReconnectingWebSocket.CLOSING
  }

  send(text: string) {
    this.#socket?.send(text)
  }

  /** Begins anew at once, whatever became of the socket before. */
  open() {
    this.close()
    const socket = new ReconnectingWebSocket(this.url, undefined, {
      connectionTimeout: 15_000,
      // Only the caller knows what is still worth sending later.
      maxEnqueuedMessages: 0,
      // After a restart of the server not everybody comes back in the same moment.
      minReconnectionDelay: 1000 + Math.random() * 2000,
      maxReconnectionDelay: 30_000,
    })
    this.#socket = socket
    // A socket that was given up may still have something to say.
    const isCurrent = () => this.#socket === socket
    socket.onopen = () => isCurrent() && this.handlers.onOpen()
    socket.onclose = () => isCurrent() && this.handlers.onClose()
    socket.onmessage = ({ data }) => isCurrent() && this.handlers.onMessage(String(data))
  }

  close() {
    const socket = this.#socket
    this.#socket = undefined
    socket?.close()
  }
}
