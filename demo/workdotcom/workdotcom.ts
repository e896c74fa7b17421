/*
 * Registers the routes of a simulated Work.com on the demo server. The proxy routes read and
 * change the session user's `OfficeDays` and answer 403 until that user is signed in. The demo
 * pages stand in for the separate window: one sets the sign-in flag, another records survey
 * answers, and the next proxy read shows the result. This state belongs to the world, so a reset
 * discards it.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Id } from '../../src/base/records/common'
import type { Employee } from '../../src/base/records/workdotcom'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import { faces, portrait } from '../media/person'
import { escapeMarkup, showPage } from '../pages/simple-page'
import { DAY } from '../seed/days'
import type { World } from '../world'
import { officeDaysOf, WEEKLY_SURVEY } from './office-days'

interface OfPlan {
  Params: { planId: Id }
}

const PROXY = '/workdotcom/v1/proxy'

/**
 * A body that is not an array counts as an empty list of changes, which the shift route accepts
 * without updating anything.
 */
const recordsOf = (body: unknown) => (Array.isArray(body) ? body.map(fieldsOf) : [])
/** Work.com reports its own errors in the body of a 200 response. */
const problem = (message: string) => [{ errorCode: 'NOT_FOUND', message }]

/** A fake of the Work.com shift planning service, and of the proxy through which the app reaches it. */
export function workdotcom(app: FastifyInstance, world: World) {
  // Does not check the sign-in, so the login, logout and survey pages can use it for a user who is
  // signed out.
  const own = ({ session }: FastifyRequest) => officeDaysOf(world, session.user.name)
  const signedIn = (request: FastifyRequest) => {
    const days = own(request)
    return days.isSignedIn ? days : throwHttpError(403, 'not signed in to Work.com')
  }
  const surveyUrl = (request: FastifyRequest) => (id: Id) =>
    `http://${request.headers.host}/workdotcom/demo/survey?id=${id}`

  app.get(`${PROXY}/employee`, (request): Employee => {
    const { answered } = signedIn(request)
    const url = surveyUrl(request)
    const now = world.clock.now()
    // `arrival` is completed without an answer. For a user who has answered only the weekly
    // survey, the three read Completed, NotStarted, Completed.
    const survey = (surveyName: string, expiresOn: number | null, id: Id) => ({
      surveyName,
      expiresOn,
      responseStatus: answered.has(id) || id === 'arrival' ? 'Completed' : 'NotStarted',
      surveyUrl: url(id),
    })
    return {
      wellnessStatus: answered.has(WEEKLY_SURVEY) ? 'Available To Work' : 'Unknown',
      surveys: [
        survey('How are you this week?', null, WEEKLY_SURVEY),
        survey('After your holiday', now - DAY, 'holiday'),
        survey('Your first day back', now + 5 * DAY, 'arrival'),
      ],
    }
  })

  // Reading the plans can also add a shift for today, so this GET may change the user's state.
  app.get(`${PROXY}/shifts`, request => ({ data: signedIn(request).plans(surveyUrl(request)) }))
  app.get(`${PROXY}/availability`, request => ({ data: signedIn(request).availability() }))

  app.post<OfPlan>(`${PROXY}/shifts/:planId/search`, request => ({
    data: signedIn(request).search(fieldsOf(request.body).startDateTime),
  }))

  app.patch<OfPlan>(`${PROXY}/shifts/:planId`, request => {
    const days = signedIn(request)
    // `updateShift` applies each change as it goes, and `every` stops at the first refusal. If the
    // second of three is refused, the first stays saved and the third is not tried.
    const isKnown = recordsOf(request.body).every(change => days.updateShift(request.params.planId, change))
    return isKnown ? { isSuccess: true } : problem('This shift no longer exists.')
  })

  app.patch<OfPlan>(`${PROXY}/availability/:planId`, request => {
    const isKnown = signedIn(request).updateAvailability(request.params.planId, recordsOf(request.body))
    return isKnown ? { isSuccess: true } : problem('Nobody asks for these days any more.')
  })

  app.get('/workdotcom/v1/userinfo', request => {
    // Called only for its 403; the returned state is not needed.
    signedIn(request)
    return { name: request.session.user.whoami.name }
  })

  app.get('/workdotcom/v1/thumbnail', (request, reply) =>
    reply.type('image/svg+xml').send(portrait(faces[request.session.user.name.length % faces.length]!)),
  )

  app.post('/workdotcom/v1/logout', (request, reply) => {
    // Clears just the flag. Shifts and survey answers are still there after the next sign-in.
    own(request).isSignedIn = false
    return showPage(reply, 'You are signed out', '')
  })

  // Work.com's own pages, which the app opens in a separate window.
  app.get('/workdotcom/demo/login', (request, reply) => {
    // Encoded again so that a `&` or `?` inside the address stays part of this one parameter in
    // the link below.
    const redirectUri = encodeURIComponent(String(fieldsOf(request.query).redirect_uri))
    const text = `<p>You sign in as ${escapeMarkup(request.session.user.whoami.name)}.</p>`
    return showPage(
      reply,
      'Work.com',
      `${text}<a href="/workdotcom/demo/enter?redirect_uri=${redirectUri}">Sign in</a>`,
    )
  })

  app.get('/workdotcom/demo/enter', (request, reply) => {
    const redirectUri = String(fieldsOf(request.query).redirect_uri)
    // The slash after the host makes the whole host and port match: on `localhost:80`, an address
    // on `localhost:8080` is refused. The check comes before the flag is set, so a refused
    // redirect does not sign the user in.
    if (!redirectUri.startsWith(`http://${request.headers.host}/`)) throwHttpError(400, 'only back to this server')
    own(request).isSignedIn = true
    return reply.redirect(redirectUri)
  })

  app.get('/workdotcom/demo/done', (_request, reply) =>
    showPage(reply, 'You are signed in', '<p>Close this window to go back to the app.</p>'),
  )

  app.get('/workdotcom/demo/survey', (request, reply) => {
    const { id, fine } = fieldsOf(request.query)
    // The form has no action, so it submits to this same route. The hidden `id` carries the survey
    // along, and the required checkbox adds `fine`, which marks the request as an answer.
    if (fine === undefined)
      return showPage(
        reply,
        'How are you today?',
        `<form><input type="hidden" name="id" value="${escapeMarkup(String(id))}"><label><input type="checkbox" name="fine" required> I feel well enough to come to the office.</label><button>Send</button></form>`,
      )
    own(request).answered.add(String(id))
    return showPage(reply, 'Thank you', '<p>Close this window to go back to the app.</p>')
  })
}
