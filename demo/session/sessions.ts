import { randomUUID } from 'node:crypto'
import type { User } from './users'

/** The subset of WebSocket that the data stream uses. */
export interface StreamSocket {
  send(text: string): void
  close(code: number): void
  terminate(): void
  on(event: 'message', listener: (data: Buffer) => void): void
  on(event: 'close', listener: () => void): void
}

export interface Session {
  id: string
  /** The CSRF token, which every write request must send. */
  token: string
  user: User
  /** True until the app's page is first loaded after sign-in. */
  isFresh: boolean
  sockets: Set<StreamSocket>
}

/** WebSocket close codes. 1000 is avoided because the app would not reconnect after it. */
const SESSION_LOST = 1008
export const SERVER_RESTARTS = 1012

class Sessions {
  #byId = new Map<string, Session>()

  start(user: User): Session {
    const session = { id: randomUUID(), token: randomUUID(), user, isFresh: true, sockets: new Set<StreamSocket>() }
    this.#byId.set(session.id, session)
    return session
  }

  find(id: string | undefined): Session | undefined {
    return this.#byId.get(id ?? '')
  }

  of(userName?: string): Session[] {
    return [...this.#byId.values()].filter(({ user }) => userName === undefined || user.name === userName)
  }

  end(session: Session | undefined, code = SESSION_LOST): void {
    if (!session) return
    this.#byId.delete(session.id)
    for (const socket of session.sockets) socket.close(code)
  }
}

export const createSessions = () => new Sessions()
