import type { FastifyInstance } from 'fastify'
import type { World } from '../world'

/** Which apps this server gets on with. */
interface AppTerms {
  apiVersion: number
  /** Older phone apps are sent to their store. */
  minAppVersion: string
  /** False: no phone app at all can use this server. */
  compatible: boolean
}

export const createAppTerms = (): AppTerms => ({ apiVersion: 1, minAppVersion: '0', compatible: true })

const STORES = {
  app_links: {
    android: 'https://play.google.com/store/apps/details?id=test.birch.auralo',
    ios: 'https://apps.apple.com/app/id0000000000',
  },
}

const isOlder = (version: string, other: string) => version.localeCompare(other, 'en', { numeric: true }) < 0

/** Every reply names the version of the interface; phone apps name their own. */
export function agreeOnVersions(app: FastifyInstance, world: World) {
  app.addHook('onRequest', async (_request, reply) => {
    reply.header('auralo-api-version', world.of(createAppTerms).apiVersion)
  })
  app.addHook('preHandler', async (request, reply) => {
    const { minAppVersion, compatible } = world.of(createAppTerms)
    const version = /app_version=([\d.]+)/.exec(request.headers.accept ?? '')?.[1]
    if (!compatible && request.routeOptions.url === '/whoami') return reply.code(405).send({ error: 'not compatible' })
    if (version && isOlder(version, minAppVersion)) return reply.code(406).send(STORES)
  })

  return {
    /** Opens the app's reload dialog, its "no longer supported" alert, or its "not compatible" screen. */
    server(change: Partial<AppTerms>): void {
      Object.assign(world.of(createAppTerms), change)
    },
  }
}
