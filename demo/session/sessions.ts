import { randomUUID } from 'node:crypto'
import type { User } from './users'

/** What the server needs of a socket of the data stream. */
export interface StreamSocket {
  send(text: string): void
  close(code: number): void
  terminate(): void
  on(event: 'message', listener: (data: Buffer) => void): void
  on(event: 'close', listener: () => void): void
}

export interface Session {
  id: string
  /** Every request that changes something repeats it. */
  token: string
  user: User
  /** The app's page has not been opened since the sign-in. */
  isFresh: boolean
  sockets: Set<StreamSocket>
}

/** Close codes of the data stream; 1000 would keep the app from connecting again. */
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
