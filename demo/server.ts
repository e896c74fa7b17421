/*
 * Builds the demo server: one Fastify app and one World that holds its state. createDemoServer
 * first registers plugins and middleware, then the session check, the feature routes and the
 * pages, and finally starts to listen. Most feature modules just add routes, while some also
 * return methods that are merged into one control object. Callers receive that object with the URL
 * and a close function, and the same methods are offered over HTTP through openControl.
 */
import compress from '@fastify/compress'
import cookie from '@fastify/cookie'
import websocket from '@fastify/websocket'
import fastify, { type FastifyInstance } from 'fastify'
import type { AddressInfo } from 'node:net'
import type { Iso, Ms } from '../src/base/records/common'
import { account } from './account/account'
import { workRequests } from './account/work-requests'
import { amenityPages } from './amenities/amenities'
import { controlBookings } from './bookings/control'
import { calendar } from './calendar/calendar'
import { cards } from './cards/cards'
import { comfort } from './comfort/comfort'
import { checkVersions } from './middleware/app-terms'
import { readBodies } from './middleware/bodies'
import { allowOtherOrigins } from './middleware/cors'
import { logRequests } from './middleware/request-log'
import { stubReplies } from './middleware/stubbed-replies'
import { openControl } from './middleware/remote-control'
import { directions } from './directions/directions'
import { lights } from './lights/lights'
import { media } from './media/media'
import { neighborhoods } from './neighborhoods/neighborhoods'
import { notifications } from './notices/notices'
import { pages, toPhoneFiles, type PageOptions } from './pages/pages'
import { serverPages } from './pages/server-pages'
import { people } from './people/people'
import { places } from './places/places'
import { picturesOfPlaces } from './plans/pictures'
import { plansOfFloors } from './plans/tiles'
import { hostedIndex } from './search/hosted-index'
import { serverSearch } from './search/server-search'
import { authenticate } from './session/authenticate'
import { guard } from './session/gate'
import { login, type LoginOptions } from './session/login'
import { notifyPhoneBrowser } from './session/phone-browser'
import { createSessions, SERVER_RESTARTS } from './session/sessions'
import { whoami } from './session/whoami'
import { stream } from './stream/stream'
import { weather } from './weather/weather'
import { workdotcom } from './workdotcom/workdotcom'
import { World, type WorldOptions } from './world'
import { zonesByDay } from './zones-by-day/zones-by-day'

export interface DemoServerOptions extends WorldOptions, PageOptions, LoginOptions {
  /** Defaults to any free port. */
  port?: number
}

/** Feature modules that only register routes. */
const folders: readonly ((app: FastifyInstance, world: World) => void)[] = [
  account,
  amenityPages,
  calendar,
  directions,
  hostedIndex,
  lights,
  media,
  neighborhoods,
  notifications,
  people,
  picturesOfPlaces,
  plansOfFloors,
  serverPages,
  serverSearch,
  weather,
  workdotcom,
  workRequests,
  zonesByDay,
]

/** Feature modules that also return control methods for tests. */
const controlledFolders = (app: FastifyInstance, world: World, options: LoginOptions) => ({
  ...login(app, world, options),
  ...authenticate(app, world),
  ...whoami(app, world),
  ...places(app, world),
  ...comfort(app, world),
  ...cards(app, world),
  ...stream(app, world),
  ...controlBookings(world),
})

const controlWorld = (world: World) => ({
  /** Restores the initial state and ends all sessions. */
  reset(options?: WorldOptions): void {
    // The sessions are fetched and ended before the reset, while the world still has the state
    // that they belong to.
    const sessions = world.of(createSessions)
    for (const session of sessions.of()) sessions.end(session, SERVER_RESTARTS)
    world.reset(options)
  },
  setTime: (now: Iso | Ms): void => world.clock.set(now),
  advance: (ms: number): void => world.clock.advance(ms),
  freeze: (on: boolean): void => world.clock.freeze(on),
})

/** Starts a demo server on localhost with fresh state. */
export async function createDemoServer(options: DemoServerOptions = {}) {
  // Each server gets its own world, so several can run side by side without sharing sessions or
  // bookings.
  const world = new World(options)
  // Closing the server also cuts connections that are still open, instead of waiting for clients
  // to leave. The router options let "//building///b-works" and "/whereami/" reach their routes,
  // and allow path parameters of up to 500 characters.
  const app = fastify({
    forceCloseConnections: true,
    rewriteUrl: toPhoneFiles,
    routerOptions: { ignoreTrailingSlash: true, ignoreDuplicateSlashes: true, maxParamLength: 500 },
  })
  // An error without a status code is unexpected: it is printed and becomes a 500. Errors that
  // carry a code, such as the 403 of the session check, are sent without being printed.
  app.setErrorHandler((error: Error & { statusCode?: number }, _request, reply) => {
    if (!error.statusCode) console.error(error)
    return reply.code(error.statusCode ?? 500).send({ error: error.message })
  })

  // Must be registered before the routes, because the plugin sets up compression as each route is
  // added. Request bodies are not decompressed by it.
  await app.register(compress, { encodings: ['br', 'gzip'], globalDecompression: false })
  // Fills request.cookies, from which the session check takes the session id.
  await app.register(cookie)
  // The threshold has no effect if frames share their compression context.
  await app.register(websocket, { options: { perMessageDeflate: { threshold: 1024, serverNoContextTakeover: true } } })
  await readBodies(app)
  allowOtherOrigins(app)
  // Order matters: logging comes first to include rejected requests, and stubs come before the session check.
  const middleware = { ...logRequests(app, world), ...stubReplies(app, world), ...checkVersions(app, world) }
  // Runs as a preHandler hook, after the request body has been parsed. It lets unknown paths and
  // routes marked open pass.
  guard(app, world)
  notifyPhoneBrowser(app)
  // The parts are merged from left to right, so a method would replace an earlier one of the same
  // name. Names must therefore be unique across modules.
  const control = { ...controlWorld(world), ...middleware, ...controlledFolders(app, world, options) }
  openControl(app, control)
  for (const addRoutes of folders) addRoutes(app, world)
  pages(app, world, options)

  // Port 0 lets the system choose a free port, so the real number has to be read from the address
  // after listening. The address accepts connections from this machine alone.
  await app.listen({ port: options.port ?? 0, host: '127.0.0.1' })
  const { port } = app.server.address() as AddressInfo
  return {
    url: `http://localhost:${port}`,
    control,
    close: async () => {
      world.clock.reset()
      await app.close()
    },
  }
}
