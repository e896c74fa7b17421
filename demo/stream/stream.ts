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

/** A stub that overrides the handling of upcoming requests with this data type and action. */
export interface StreamRule {
  dataType: DataType
  actionStr: string
  /** How many requests the rule applies to. Defaults to 1; 0 means all requests until the next reset. */
  times?: number
  /** Responds with this failure without running the action. */
  fail?: Partial<StreamFailure>
  /** Replaces the `actionStr` of the response. */
  as?: string
  /** Delays the response by this many milliseconds. The action itself runs immediately. */
  delay?: number
  /** Neither runs the action nor responds. */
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

/** Names of the users whose sockets stay open but receive nothing. A null entry silences all users. */
const createSilent = () => new Set<string | null>()

/** Builds a subscription key that does not depend on the order of the params. */
const keyOf = (dataType: DataType, params: Params) => dataType + JSON.stringify(Object.entries(params).sort())

/** The WebSocket data stream. Sends one frame in response to each frame, and pushes changes to subscribers. */
export function stream(app: FastifyInstance, world: World) {
  function send(socket: StreamSocket, user: User, frame: ServerFrame | string): void {
    const silent = world.of(createSilent)
    if (silent.has(null) || silent.has(user.name)) return
    socket.send(typeof frame === 'string' ? frame : JSON.stringify(frame))
  }

  /** Runs a request and returns the contents of its response. */
  function runRequest({ dataType, actionStr, requestMap = {} }: Message, user: User, socket: StreamSocket): Contents {
    const source = dataType && sources[dataType]
    const { subscribe, ...params } = requestMap
    const watchers = world.of(createWatchers)
    if (source && actionStr === 'retrieve') {
      // `hashableMap` identifies the data set, so that the app can tell the data of two floors apart.
      const name = Object.keys(params).length > 0 ? { hashableMap: params } : {}
      const read = (since: number) => ({ ...name, ...source.read(world, user, params, since) })
      const lastSent = read(world.clock.now())
      const push = (reply: Reply) => send(socket, user, { replies: [reply] })
      if (subscribe) watchers.start(socket, keyOf(dataType, params), { dataType, read, send: push, lastSent })
      return lastSent
    }
    if (source && actionStr === 'unsubscribe') {
      watchers.end(socket, keyOf(dataType, params))
      return {}
    }
    const action = source?.actions[actionStr]
    if (!action) throw new Error('No handler for this action')
    const result = action(world, user, params) ?? {}
    watchers.changed()
    return result
  }

  /** Builds the response to a message. Returns null if a rule delays or suppresses the response. */
  function respond(message: Message, user: User, socket: StreamSocket): Reply | null {
    const { actionStr, transMap } = message
    const dataType = message.dataType as DataType
    const rule = world.of(createRules).take(rule => rule.dataType === dataType && rule.actionStr === actionStr)
    if (rule?.silent) return null
    let reply: Reply
    try {
      if (rule?.fail) throw new StreamErrorBody({ errorType: 'PREPARED', errorMessage: 'As prepared.', ...rule.fail })
      const responseMap = runRequest(message, user, socket)
      reply = { dataType, actionStr: rule?.as ?? DONE[actionStr] ?? actionStr, transMap, responseMap }
    } catch (error) {
      if (!(error instanceof StreamErrorBody))
        world.reportUnexpected(`stream ${dataType} ${actionStr}: ${String(error)}`)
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
      return { replies: requests.flatMap(message => respond(message, user, socket) ?? []) }
    } catch (error) {
      world.reportUnexpected(`stream ${text}: ${String(error)}`)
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
    /** Adds a stub for upcoming stream requests. */
    stream(rule: StreamRule): void {
      world.of(createRules).add(rule)
    },
    /** Sets the delay between a successful action and its push to subscribers. */
    pushDelay(ms: number): void {
      world.of(createWatchers).pushDelay = ms
    },
    /** Sends a frame to one user or to all. A string is sent verbatim, so that tests can send malformed JSON. */
    push(frame: ServerFrame | string, user?: string): void {
      for (const session of sessions().of(user)) for (const socket of session.sockets) send(socket, session.user, frame)
    },
    /** Closes the sockets with the given code, or terminates them abruptly if there is none. */
    dropSockets(user?: string, code?: number): void {
      for (const { sockets } of sessions().of(user))
        for (const socket of sockets) {
          if (code) socket.close(code)
          else socket.terminate()
        }
    },
    /** While on, the server still processes messages but sends nothing. */
    silence(on: boolean, user: string | null = null): void {
      if (on) world.of(createSilent).add(user)
      else world.of(createSilent).delete(user)
    },
  }
}
