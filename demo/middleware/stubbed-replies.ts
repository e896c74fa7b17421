import type { FastifyInstance } from 'fastify'
import { setTimeout } from 'node:timers/promises'
import type { World } from '../world'
import { matchesUrl } from './match-url'
import { RuleBook } from './rule-book'

export interface Rule {
  /** "*" matches anything. */
  path: string
  method?: string
  /** How many requests the rule applies to. Defaults to 1; 0 means all requests until the next reset. */
  times?: number
  status?: number
  body?: unknown
  /** Deep-merged into the normal response body. */
  merge?: unknown
  headers?: Record<string, string>
  /** Delays the response by this many milliseconds after it has been computed. */
  delay?: number
  /** Holds the response back until this promise resolves. */
  until?: Promise<unknown>
  /** Never responds. */
  hang?: boolean
  /** Destroys the connection without responding. */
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

/** Deep-merges `over` into `value` and returns the result. Arrays and primitives are replaced. */
export function deepMerge(over: unknown, value: unknown): unknown {
  if (!isRecord(over) || !isRecord(value)) return over
  return {
    ...value,
    ...Object.fromEntries(Object.entries(over).map(([key, part]) => [key, deepMerge(part, value[key])])),
  }
}

/** Lets tests stub responses with errors, delays or different bodies. */
export function stubReplies(app: FastifyInstance, world: World) {
  const take = (method: string, url: string) =>
    world.of(createRules).take(rule => matchesUrl(rule.path, url) && (rule.method ?? method) === method)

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
    return deepMerge(request.rule.merge, payload)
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
