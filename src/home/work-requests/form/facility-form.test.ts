/*
 * Exercises the rules of the work request form without mounting a component: which questions a
 * configuration yields, how answers reset one another, what validation reports, and how error
 * codes and user searches resolve. The step tests go through `stepsOf`, so they also cover the
 * parsing of the card's content.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { emptyAnswers, errorTextFor, readFormContent, setAnswer, toWorkOrderCardRequest } from './facility-form'
import { getSteps, validateStep } from './form-steps'
import { matchUsers } from './match-users'

const stepsOf = (content: object | null, answers = emptyAnswers()) =>
  getSteps({ content: readFormContent({ content } as HomeCard), answers, floors: [] })

// In the expected text, " | " separates steps and spaces separate fields. Allowing images moves
// the anonymity checkbox from the summary to the photos step.
test.each([
  [null, 'isForSomeoneElse space | type category | summary description'],
  [
    { spaceDescription: 'no', floor: 'yes', allowAnonymous: true },
    'isForSomeoneElse floor | type category | summary description anonymous',
  ],
  [
    { buildingOptions: ['A'], useDbBuildingOptions: true, allowImages: true, allowAnonymous: true },
    'isForSomeoneElse propertyName space | type category subcategory | summary description | photos anonymous',
  ],
])('the configuration %j gives the fields: %s', (content, questions) => {
  const keys = stepsOf(content).map(({ fields }) => fields.map(({ key }) => key).join(' '))
  expect(keys.join(' | ')).toBe(questions)
})

test('changing an answer clears the answers that depend on it', () => {
  const answers = { ...emptyAnswers(), onBehalfOf: { name: 'Bo' }, category: 'Printer', subcategory: 'Jam' }
  setAnswer(answers, 'type', 'Cleaning')
  setAnswer(answers, 'isForSomeoneElse', false)
  expect(toWorkOrderCardRequest(answers)).toMatchObject({ onBehalfOf: '', category: '', subcategory: '' })
})

test('the space description counts towards the length of the detailed description', () => {
  // The line for Kitchen takes its label plus ten characters: colon, space, seven letters and the
  // line break. That leaves fewer than 474 of the 500.
  const answers = { ...emptyAnswers(), space: 'Kitchen', description: 'x'.repeat(474) }
  expect(validateStep(stepsOf({}, answers)[2]!, answers)).toEqual({
    summary: 'Description is required.',
    description: 'Detailed description is too long.',
  })
})

// The lower-case code shows that letter case is ignored.
test.each([
  ['no_building_config', 'Building configuration error'],
  ['TITLE', 'Unknown error'],
  [undefined, 'Unknown error'],
])('the error code %s reads "%s"', (code, text) => expect(errorTextFor(code)).toBe(text))

test('finds the first hundred users by any field of their record, ignoring letter case', () => {
  // The term occurs in the team but not in the name.
  expect(matchUsers([{ name: 'Bo', team: 'Sales' }], 'SAL')).toMatchObject([{ name: 'Bo' }])
  expect(matchUsers(Array(3000).fill({ name: 'Bo' }), 'b')).toHaveLength(100)
})
