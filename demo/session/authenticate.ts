import type { FastifyInstance, FastifyReply } from 'fastify'
import { randomBytes } from 'node:crypto'
import { fieldsOf } from '../middleware/bodies'
import { accounts, emailOf, passwordOf } from '../seed/accounts'
import type { World } from '../world'
import { isPageLoad, signIn } from './login'

/** Who may sign in with which link, once. */
const createCodes = () => new Map<string, string>()

/** Signing in by a link, or by the token of a managed device. */
export function authenticate(app: FastifyInstance, world: World) {
  const codes = () => world.of(createCodes)

  function newCode(name: string): string {
    const code = randomBytes(9).toString('base64url')
    codes().set(code, name)
    return code
  }

  /** The app reads a record; where it cannot, it shows the same address in its browser. */
  function answer(name: string | undefined, accept: string | undefined, reply: FastifyReply) {
    const isPage = isPageLoad(accept)
    if (!name) return isPage ? reply.redirect('/login/?problem=link_expired') : reply.send({ status: 'link_expired' })
    signIn(world, name, reply)
    return isPage ? reply.redirect('/') : reply.send({ status: 'success' })
  }

  // The raw body is a JSON text.
  app.get('/getAuthLink', ({ session }, reply) =>
    reply.type('application/json').send(JSON.stringify(newCode(session.user.name))),
  )

  app.get<{ Params: { code: string } }>('/authenticate/:code', { config: { open: true } }, (request, reply) => {
    const { code } = request.params
    const name = codes().get(code)
    codes().delete(code)
    return answer(name, request.headers.accept, reply)
  })

  // A managed device proves itself by what is here the password.
  app.get('/authenticate', { config: { open: true } }, (request, reply) => {
    const { token, email } = fieldsOf(request.query)
    const account = accounts.find(one => emailOf(one) === email && passwordOf(one) === token)
    return answer(account?.name, request.headers.accept, reply)
  })

  return { authLink: newCode }
}
