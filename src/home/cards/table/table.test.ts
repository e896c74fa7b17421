/*
 * Checks that `readTable` drops a column by its missing name even if its entries have values.
 */
import { expect, test } from 'vitest'
import type { HomeCard } from '../../../base/records/cards'
import { readTable } from './table'

test.each([
  [false, ['What', 'Room']],
  [true, undefined],
])('with noHeader %s, the headings are %j and unnamed columns are left out', (noHeader, headings) => {
  const entries = [{ column1: 'Yoga', column1Description: 'Bring a mat', column2: 'Monday', column3: 12 }]
  // The null name removes 'Monday' from the row, and the number 12 arrives as the text '12'.
  const content = { noHeader, column1Name: 'What', column2Name: null, column3Name: 'Room', entries }
  const cells = [
    { value: 'Yoga', description: 'Bring a mat' },
    { value: '12', description: '' },
  ]
  expect(readTable({ content } as unknown as HomeCard)).toMatchObject({ headings, rows: [cells] })
})
