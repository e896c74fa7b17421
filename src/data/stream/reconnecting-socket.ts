import ReconnectingWebSocket from 'partysocket/ws'

interface SocketHandlers {
  onOpen: () => void
  onClose: () => void
  onMessage: (text: string) => void
}

/** A WebSocket that reconnects with exponential backoff. Messages sent while it is not open are dropped. */
export class ReconnectingSocket {
  #socket: ReconnectingWebSocket | undefined

  constructor(
    private readonly url: string,
    private readonly handlers: SocketHandlers,
  ) {}

  get isOpen(): boolean {
    return this.#socket?.readyState === ReconnectingWebSocket.OPEN
  }

  /** True while the socket is waiting for its next connection attempt. */
  get isDown(): boolean {
    return (this.#socket?.readyState ?? 0) >= ReconnectingWebSocket.CLOSING
  }

  send(text: string) {
    this.#socket?.send(text)
  }

  /** Opens a new connection immediately, closing any previous one. */
  open() {
    this.close()
    const socket = new ReconnectingWebSocket(this.url, undefined, {
      connectionTimeout: 15_000,
      // No queue: only the caller knows which messages are still worth sending after a reconnect.
      maxEnqueuedMessages: 0,
      // Jitter keeps all clients from reconnecting at once after a server restart.
      minReconnectionDelay: 1000 + Math.random() * 2000,
      maxReconnectionDelay: 30_000,
    })
    this.#socket = socket
    // A replaced socket may still fire events, which must be ignored.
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
