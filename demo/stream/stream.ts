import type { FastifyInstance } from 'fastify'
import type { ClientFrame, DataType, ServerFrame } from '../../src/base/records/stream'
import { createSessions, type StreamSocket } from '../session/sessions'
import type { User } from '../session/users'
import type { World } from '../world'

type Message = ClientFrame['messages'][number]
type Reply = ServerFrame['replies'][number]
type Answer = (message: Message, user: User, socket: StreamSocket) => Pick<Reply, 'actionStr' | 'responseMap'>

/** Who answers which kind of data: each feature adds its own. */
export const createAnswers = () => new Map<DataType, Answer>()

/** People whose line is dead, though it looks open; null stands for everybody. */
const createSilent = () => new Set<string | null>()

/** The data stream: one frame back for every frame that comes. */
export function stream(app: FastifyInstance, world: World) {
  function send(socket: StreamSocket, user: User, frame: ServerFrame | string): void {
    const silent = world.of(createSilent)
    if (silent.has(null) || silent.has(user.name)) return
    socket.send(typeof frame === 'string' ? frame : JSON.stringify(frame))
  }

  function answer(message: Message, user: User, socket: StreamSocket): Reply {
    const { actionStr, transMap } = message
    const dataType = message.dataType as DataType
    const known = world.of(createAnswers).get(dataType)
    if (known) return { dataType, transMap, ...known(message, user, socket) }
    world.expectedNothingLike(`stream ${dataType} ${actionStr}`)
    const problem = { errorType: 'NOT_PREPARED', errorMessage: `Nobody prepared "${dataType}".` }
    return { dataType, transMap, actionStr: `${actionStr.toUpperCase()}_FAIL`, responseMap: problem }
  }

  function hear(text: string, user: User, socket: StreamSocket): ServerFrame {
    try {
      const { messages } = JSON.parse(text) as ClientFrame
      const requests = messages.filter(({ actionStr }) => actionStr !== 'ping')
      return { replies: requests.map(message => answer(message, user, socket)) }
    } catch (error) {
      world.expectedNothingLike(`stream ${text}: ${String(error)}`)
      return { replies: [] }
    }
  }

  app.get('/wsapi', { websocket: true }, (socket: StreamSocket, { session }) => {
    session.sockets.add(socket)
    socket.on('close', () => session.sockets.delete(socket))
    socket.on('message', data => send(socket, session.user, hear(data.toString(), session.user, socket)))
  })

  const sessions = () => world.of(createSessions)
  return {
    /** A text goes out as it is, broken JSON too. */
    push(frame: ServerFrame | string, user?: string): void {
      for (const session of sessions().of(user)) for (const socket of session.sockets) send(socket, session.user, frame)
    },
    /** Without a code the line just breaks. */
    dropSockets(user?: string, code?: number): void {
      for (const { sockets } of sessions().of(user))
        for (const socket of sockets) {
          if (code) socket.close(code)
          else socket.terminate()
        }
    },
    /** The server still reads, but says nothing. */
    silence(on: boolean, user: string | null = null): void {
      if (on) world.of(createSilent).add(user)
      else world.of(createSilent).delete(user)
    },
  }
}
