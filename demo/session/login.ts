/*
 * Registers the routes that show the login page, check credentials, serve its font files and log
 * out, and returns helpers that start and end sessions without the form. A successful post ends
 * the browser's old session, starts a new one, sets two cookies and redirects onward. A failed one
 * redirects back to the page, with the problem code in the URL and the typed e-mail in a
 * short-lived cookie. Sessions live in a store obtained from the world, so the cookies carry only
 * identifiers.
 */
import type { FastifyInstance, FastifyReply } from 'fastify'
import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { accounts, emailOf, passwordOf } from '../seed/accounts'
import type { World } from '../world'
import { loginPage } from './login-page'
import { safePath } from './safe-path'
import { createSessions } from './sessions'
import { findUser } from './users'

/**
 * Shared by setting and clearing, because a browser removes a cookie only when the path matches
 * the one it was set with.
 */
const everywhere = { path: '/', sameSite: 'lax' } as const
/** The cookie that refills the e-mail field after a wrong password, which keeps the e-mail out of the URL. */
const TYPED = 'typed_email'
/**
 * A browser does not send a cookie with this path to "/login" without the slash, which is why the
 * redirects below go to "/login/".
 */
const onlyLogin = { path: '/login/', sameSite: 'lax', httpOnly: true } as const

/**
 * Browsers ask for text/html when they navigate, whereas a script's fetch does not by default. A
 * missing header counts as no page load.
 */
export const isPageLoad = (accept: string | undefined) => accept?.includes('text/html') ?? false

export interface LoginOptions {
  /** The names of the accounts that may sign in. Defaults to all accounts. */
  people?: readonly string[]
  /** The URL of a second company's server, which the login page links to. */
  neighbour?: string
}

/**
 * Leaves any earlier session alone, so the caller has to end that first. The session cookie is
 * hidden from page scripts, but the CSRF token stays readable for them. An unknown name throws
 * before a cookie is set.
 */
export function signIn(world: World, name: string, reply: FastifyReply): void {
  const { id, token } = world.of(createSessions).start(findUser(world, name))
  reply.setCookie('session', id, { ...everywhere, httpOnly: true }).setCookie('csrftoken', token, everywhere)
}

/** Routes for the login page and logout. */
export function login(app: FastifyInstance, world: World, { people, neighbour }: LoginOptions) {
  const sessions = () => world.of(createSessions)
  // Without a list everyone may sign in; an empty list admits nobody.
  const residents = accounts.filter(({ name }) => people?.includes(name) ?? true)

  app.get('/login', { config: { open: true } }, (request, reply) => {
    const { problem, next, app_config_email: known } = fieldsOf(request.query)
    const typed = request.cookies[TYPED]
    // The cookie is good for one rendering, so a later reload does not bring the old input back.
    if (typed !== undefined) reply.clearCookie(TYPED, onlyLogin)
    return reply
      .type('text/html; charset=utf-8')
      .header('cache-control', 'no-store')
      .send(
        loginPage({
          problem,
          next: safePath(next),
          email: typed ?? (typeof known === 'string' ? known : ''),
          people: residents,
          // The fake phone reaches this machine under a different host name.
          neighbour: neighbour?.replace('localhost', request.hostname),
        }),
      )
  })

  app.post('/login', { config: { open: true } }, (request, reply) => {
    const { email, password, next } = fieldsOf(request.body)
    const typed = typeof email === 'string' ? email.trim() : ''
    // The typed e-mail is trimmed and lower-cased before comparing, while the password must match
    // exactly. A missing or non-string e-mail has become an empty string by now.
    const account = residents.find(one => emailOf(one) === typed.toLowerCase() && passwordOf(one) === password)
    const onward = safePath(next)
    if (account) {
      // The old id is about to be overwritten in the browser, and without this step its session
      // and open sockets would linger. No cookie or an unknown id ends nothing.
      sessions().end(sessions().find(request.cookies.session))
      signIn(world, account.name, reply)
      return reply.redirect(onward)
    }
    reply.setCookie(TYPED, typed.slice(0, 254), { ...onlyLogin, maxAge: 60 })
    // A target of "/" is left out, as it is the fallback anyway. Encoding keeps the target's own
    // query together: "/rooms?day=2" travels as "%2Frooms%3Fday%3D2".
    return reply.redirect(`/login/?problem=credentials${onward === '/' ? '' : `&next=${encodeURIComponent(onward)}`}`)
  })

  app.get<{ Params: { weight: string } }>(
    '/login/rubik-:weight.woff2',
    { config: { open: true } },
    async (request, reply) => {
      const { weight } = request.params
      // Checked before the value becomes part of a module path, so only these two files can be
      // requested.
      if (weight !== '400' && weight !== '500') throwHttpError(404, 'no such font')
      const file = createRequire(import.meta.url).resolve(`@fontsource/rubik/files/rubik-latin-${weight}-normal.woff2`)
      return reply
        .type('font/woff2')
        .header('cache-control', 'max-age=86400')
        .send(await readFile(file))
    },
  )

  app.get('/logout', { config: { open: true } }, (request, reply) => {
    sessions().end(sessions().find(request.cookies.session))
    reply.clearCookie('session', everywhere).clearCookie('csrftoken', everywhere)
    // The lookahead splits before the question mark and keeps it: "/logout?next=%2Fx" yields
    // "?next=%2Fx". Without a query the second part is missing and the result is an empty string.
    const query = request.url.split(/(?=\?)/)[1] ?? ''
    return isPageLoad(request.headers.accept) ? reply.redirect(`/login/${query}`) : reply.send({})
  })

  return {
    /** Starts a session without the login form and returns its cookie values. */
    session(user: string): { session: string; csrftoken: string } {
      const { id, token } = sessions().start(findUser(world, user))
      return { session: id, csrftoken: token }
    },
    expireSession(user: string): void {
      for (const session of sessions().of(user)) sessions().end(session)
    },
  }
}
