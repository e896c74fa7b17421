import type { FastifyInstance } from 'fastify'
import type { ClientFrame, DataType, ServerFrame, StreamFailure } from '../../src/base/records/stream'
import { RuleBook } from '../middleware/rule-book'
import { createSessions, type StreamSocket } from '../session/sessions'
import type { User } from '../session/users'
import type { World } from '../world'
import { StreamErrorBody, type Contents, type Params } from './source'
import { sources } from './sources'
import { createWatchers } from './watchers'

type Message = ClientFrame['messages'][number]
type Reply = ServerFrame['replies'][number]

/** What happens to the next requests of a kind, in place of the usual. */
export interface StreamRule {
  dataType: DataType
  actionStr: string
  /** How many requests it catches: 1 unless given, 0 for all until the reset. */
  times?: number
  /** Refuses; nothing is done. */
  fail?: Partial<StreamFailure>
  /** Another action text than the usual one. */
  as?: string
  /** Milliseconds by which the answer comes too late; what it tells of has happened before. */
  delay?: number
  /** Never answers, and nothing is done. */
  silent?: boolean
}

const DONE: Record<string, string> = {
  retrieve: 'RETRIEVED',
  unsubscribe: 'UNSUBSCRIBED',
  create: 'CREATED',
  update: 'UPDATED',
  delete: 'DELETED',
  reserve: 'RESERVED',
  cancel: 'CANCELLED',
  confirm: 'CONFIRMED',
  no_action: 'NO_ACTION',
}

const createRules = () => new RuleBook<StreamRule>()

/** People whose line is dead, though it looks open; null stands for everybody. */
const createSilent = () => new Set<string | null>()

/** The same for the same members in any order. */
const keyOf = (dataType: DataType, params: Params) => dataType + JSON.stringify(Object.entries(params).sort())

/** The data stream: one frame back for every frame that comes, and another whenever watched data have changed. */
export function stream(app: FastifyInstance, world: World) {
  function send(socket: StreamSocket, user: User, frame: ServerFrame | string): void {
    const silent = world.of(createSilent)
    if (silent.has(null) || silent.has(user.name)) return
    socket.send(typeof frame === 'string' ? frame : JSON.stringify(frame))
  }

  /** Does what a message asks for, and tells the result. */
  function carryOut({ dataType, actionStr, requestMap = {} }: Message, user: User, socket: StreamSocket): Contents {
    const source = dataType && sources[dataType]
    const { subscribe, ...params } = requestMap
    const watchers = world.of(createWatchers)
    if (source && actionStr === 'retrieve') {
      // Names the set of data, so that two floors never mix.
      const name = Object.keys(params).length > 0 ? { hashableMap: params } : {}
      const read = (since: number) => ({ ...name, ...source.read(world, user, params, since) })
      const told = read(world.clock.now())
      const tell = (reply: Reply) => send(socket, user, { replies: [reply] })
      if (subscribe) watchers.start(socket, keyOf(dataType, params), { dataType, read, send: tell, told })
      return told
    }
    if (source && actionStr === 'unsubscribe') {
      watchers.end(socket, keyOf(dataType, params))
      return {}
    }
    const action = source?.actions[actionStr]
    if (!action) throw new Error('nobody prepared this')
    const result = action(world, user, params) ?? {}
    watchers.changed()
    return result
  }

  /** The answer to a message; null when it comes later or never. */
  function answer(message: Message, user: User, socket: StreamSocket): Reply | null {
    const { actionStr, transMap } = message
    const dataType = message.dataType as DataType
    const rule = world.of(createRules).take(rule => rule.dataType === dataType && rule.actionStr === actionStr)
    if (rule?.silent) return null
    let reply: Reply
    try {
      if (rule?.fail) throw new StreamErrorBody({ errorType: 'PREPARED', errorMessage: 'As prepared.', ...rule.fail })
      const responseMap = carryOut(message, user, socket)
      reply = { dataType, actionStr: rule?.as ?? DONE[actionStr] ?? actionStr, transMap, responseMap }
    } catch (error) {
      if (!(error instanceof StreamErrorBody))
        world.expectedNothingLike(`stream ${dataType} ${actionStr}: ${String(error)}`)
      const failure = error instanceof StreamErrorBody ? error.failure : { errorType: 'UNKNOWN', errorMessage: '' }
      reply = { dataType, actionStr: `${actionStr.toUpperCase()}_FAIL`, transMap, responseMap: { ...failure } }
    }
    if (!rule?.delay) return reply
    setTimeout(() => send(socket, user, { replies: [reply] }), rule.delay).unref()
    return null
  }

  function onMessage(text: string, user: User, socket: StreamSocket): ServerFrame {
    try {
      const { messages } = JSON.parse(text) as ClientFrame
      const requests = messages.filter(({ actionStr }) => actionStr !== 'ping')
      return { replies: requests.flatMap(message => answer(message, user, socket) ?? []) }
    } catch (error) {
      world.expectedNothingLike(`stream ${text}: ${String(error)}`)
      return { replies: [] }
    }
  }

  app.get('/wsapi', { websocket: true }, (socket: StreamSocket, { session }) => {
    session.sockets.add(socket)
    socket.on('close', () => {
      session.sockets.delete(socket)
      world.of(createWatchers).leave(socket)
    })
    socket.on('message', data => send(socket, session.user, onMessage(data.toString(), session.user, socket)))
  })

  const sessions = () => world.of(createSessions)
  return {
    /** Prepares the answers to requests to come. */
    stream(rule: StreamRule): void {
      world.of(createRules).add(rule)
    },
    /** How long an accepted action takes to reach those who watch. */
    pushDelay(ms: number): void {
      world.of(createWatchers).pushDelay = ms
    },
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
