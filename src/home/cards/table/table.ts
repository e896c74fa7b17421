/*
 * Reads a table card's content into headings and rows of cells. `tableContent` parses the raw
 * content, and `readTable` then applies one column selection to both the headings and the rows,
 * which keeps them aligned.
 */
import { fallback, looseObject } from 'valibot'
import { flag, listOf, parseReply } from '../../../base/parse-reply'
import type { HomeCard } from '../../../base/records/cards'
import { recordOf, text } from '../../../kit/cards/card-content'

const tableContent = recordOf({
  title: text,
  text,
  logoURL: text,
  noHeader: fallback(flag, false),
  column1Name: text,
  column2Name: text,
  column3Name: text,
  entries: listOf(
    looseObject({
      column1: text,
      column1Description: text,
      column2: text,
      column2Description: text,
      column3: text,
      column3Description: text,
    }),
  ),
  button: recordOf({ url: text }),
})

/** Columns without a name are left out of the headings and of every row. */
export function readTable(card: HomeCard) {
  const content = parseReply(tableContent, card.content)
  // An empty name counts as missing. With the names 'What', '' and 'Room', column1 and column3
  // remain, and each row has two cells.
  const columns = (['column1', 'column2', 'column3'] as const).filter(column => content[`${column}Name`])
  return {
    title: content.title,
    subtitle: content.text,
    logo: content.logoURL,
    url: content.button.url,
    headings: content.noHeader ? undefined : columns.map(column => content[`${column}Name`]),
    rows: content.entries.map(entry =>
      columns.map(column => ({ value: entry[column], description: entry[`${column}Description`] })),
    ),
  }
}
