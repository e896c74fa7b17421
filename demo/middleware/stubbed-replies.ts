import type { FastifyInstance } from 'fastify'
import { setTimeout } from 'node:timers/promises'
import type { World } from '../world'
import { fits } from './addresses'
import { RuleBook } from './rule-book'

export interface Rule {
  /** "*" matches anything. */
  path: string
  method?: string
  /** How many requests it catches: 1 unless given, 0 for all until the reset. */
  times?: number
  status?: number
  body?: unknown
  /** Laid over the normal reply. */
  merge?: unknown
  headers?: Record<string, string>
  /** Milliseconds between the reply being made and being sent. */
  delay?: number
  /** The reply is sent after this. */
  until?: Promise<unknown>
  /** Never answers. */
  hang?: boolean
  /** Cuts the connection. */
  drop?: boolean
}

declare module 'fastify' {
  interface FastifyRequest {
    rule: Rule | undefined
  }
}

const createRules = () => new RuleBook<Rule>()

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Lays one record over another, member by member; lists and plain values are replaced. */
export function lay(over: unknown, value: unknown): unknown {
  if (!isRecord(over) || !isRecord(value)) return over
  return { ...value, ...Object.fromEntries(Object.entries(over).map(([key, part]) => [key, lay(part, value[key])])) }
}

/** Replies that a test prepares: faults, delays, other contents. */
export function stubReplies(app: FastifyInstance, world: World) {
  const take = (method: string, url: string) =>
    world.of(createRules).take(rule => fits(rule.path, url) && (rule.method ?? method) === method)

  app.decorateRequest('rule')
  app.addHook('preHandler', async (request, reply) => {
    if (request.url.startsWith('/__demo')) return
    const rule = (request.rule = take(request.method, request.originalUrl))
    if (!rule) return
    if (rule.hang || rule.drop) {
      reply.hijack()
      if (rule.drop) request.raw.socket.destroy()
      return
    }
    const isWhole = rule.body !== undefined || (rule.status !== undefined && rule.merge === undefined)
    if (isWhole) return reply.code(rule.status ?? 200).send(rule.body ?? { error: 'as prepared' })
  })
  app.addHook('preSerialization', async (request, reply, payload) => {
    if (request.rule?.merge === undefined) return payload
    if (request.rule.status) reply.code(request.rule.status)
    return lay(request.rule.merge, payload)
  })
  app.addHook('onSend', async (request, reply, payload) => {
    if (request.rule?.headers) reply.headers(request.rule.headers)
    if (request.rule?.delay) await setTimeout(request.rule.delay, undefined, { ref: false })
    await request.rule?.until
    return payload
  })

  return {
    reply(rule: Rule): void {
      world.of(createRules).add(rule)
    },
  }
}
