import type { FastifyInstance } from 'fastify'
import type { World } from '../world'

/** Which app versions this server supports. */
interface AppTerms {
  apiVersion: number
  /** Older phone apps get a 406 response with app store links. */
  minAppVersion: string
  /** If false, `/whoami` responds with 405, which marks the server as incompatible with the phone app. */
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

/** Adds the API version header to every response, and checks the app version that phone apps send in `Accept`. */
export function checkVersions(app: FastifyInstance, world: World) {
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
    /**
     * Changes the supported versions, to trigger the app's reload dialog, "no longer supported" alert or "not
     * compatible" screen.
     */
    server(change: Partial<AppTerms>): void {
      Object.assign(world.of(createAppTerms), change)
    },
  }
}
