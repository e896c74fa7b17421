/*
 * Validates posted comments, invitations and survey answers; comments and invitations are not
 * stored. A blank comment yields `success: false`, whereas bad input to the other routes ends in
 * an HTTP 400. The survey routes share the state behind `createSurveys`: submitting or dismissing
 * the validation survey closes it for the signed-in user.
 */
import type { FastifyInstance } from 'fastify'
import { fieldsOf } from '../middleware/bodies'
import { throwHttpError } from '../middleware/error-response'
import type { World } from '../world'
import { createSurveys } from './surveys'

const EMAIL = /^[^@,\s]+@[^@,\s]+$/
/** The maximum score of each survey question. All scales start at 0. */
const QUESTIONS = { more_productive: 4, satisfaction: 4, nps: 10 }

const isText = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''
/**
 * Expects text, as form fields provide it. The `isText` check matters because `Number('')` is 0,
 * so a blank answer would pass on a scale that starts at 0.
 */
const isWithin = (value: unknown, from: number, to: number) =>
  isText(value) && Number.isInteger(Number(value)) && Number(value) >= from && Number(value) <= to

/** Routes for feedback, invitations and surveys. */
export function account(app: FastifyInstance, world: World) {
  app.post('/comment', ({ body }) => ({ success: isText(fieldsOf(body).comment) }))

  app.post('/invite', ({ body }) => {
    const { message, email_addresses: addresses } = fieldsOf(body)
    if (!isText(message) || message.length > 1000) throwHttpError(400, 'a message of up to 1000 characters')
    if (!isText(addresses) || !addresses.split(',').every(address => EMAIL.test(address)))
      throwHttpError(400, 'e-mail addresses')
    return {}
  })

  app.post('/survey_response', ({ session: { user }, body }) => {
    const answers = fieldsOf(body)
    const isComplete =
      answers.type === 'validation'
        ? answers.version === '3' && Object.entries(QUESTIONS).every(([name, most]) => isWithin(answers[name], 0, most))
        : answers.type === 'satisfaction' && isWithin(answers.satisfaction, 1, 5)
    if (!isComplete) throwHttpError(400, 'answers are missing')
    // A satisfaction survey does not close the validation survey, which stays due.
    if (answers.type === 'validation') world.of(createSurveys).close(user.name)
    return {}
  })

  app.post('/survey_dismiss', ({ session: { user }, body }) => {
    if (fieldsOf(body).type !== 'validation') throwHttpError(400, 'no such survey')
    world.of(createSurveys).close(user.name)
    return {}
  })
}
