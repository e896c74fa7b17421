import type { FastifyInstance, FastifyReply } from 'fastify'
import { randomBytes } from 'node:crypto'
import { fieldsOf } from '../middleware/bodies'
import { accounts, emailOf, passwordOf } from '../seed/accounts'
import type { World } from '../world'
import { isPageLoad, signIn } from './login'

/** Maps each single-use sign-in code to its user name. */
const createCodes = () => new Map<string, string>()

/** Routes for signing in with a link or with the token of a managed device. */
export function authenticate(app: FastifyInstance, world: World) {
  const codes = () => world.of(createCodes)

  function newCode(name: string): string {
    const code = randomBytes(9).toString('base64url')
    codes().set(code, name)
    return code
  }

  /** Responds with JSON to the app's request, or with a redirect if the URL was opened as a page. */
  function respond(name: string | undefined, accept: string | undefined, reply: FastifyReply) {
    const isPage = isPageLoad(accept)
    if (!name) return isPage ? reply.redirect('/login/?problem=link_expired') : reply.send({ status: 'link_expired' })
    signIn(world, name, reply)
    return isPage ? reply.redirect('/') : reply.send({ status: 'success' })
  }

  // The body is a JSON-encoded string.
  app.get('/getAuthLink', ({ session }, reply) =>
    reply.type('application/json').send(JSON.stringify(newCode(session.user.name))),
  )

  app.get<{ Params: { code: string } }>('/authenticate/:code', { config: { open: true } }, (request, reply) => {
    const { code } = request.params
    const name = codes().get(code)
    codes().delete(code)
    return respond(name, request.headers.accept, reply)
  })

  // In the demo, the token of a managed device is the account's password.
  app.get('/authenticate', { config: { open: true } }, (request, reply) => {
    const { token, email } = fieldsOf(request.query)
    const account = accounts.find(one => emailOf(one) === email && passwordOf(one) === token)
    return respond(account?.name, request.headers.accept, reply)
  })

  return { authLink: newCode }
}
