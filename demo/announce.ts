import { accounts, emailOf, passwordOf } from './seed/accounts'

/** What to tell whoever started the building: where it is, and who can sign in. */
export function announce(url: string): void {
  const rows = accounts.map(account => [emailOf(account), passwordOf(account), account.shows])
  const table = [['E-mail', 'Password', 'Shows'], ...rows]
  const widths = [0, 1].map(column => Math.max(...table.map(row => row[column]!.length)))
  const lines = table.map(row => `  ${row.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join('   ')}`)
  const phone = url.replace('//localhost', '//phone.birch.localhost')
  console.log(`
  Auralo is ready:     ${url}
  as the phone app:    ${phone}
  as the lobby screen: ${url}/kiosk

${lines.join('\n')}

  Ctrl+C ends it.
`)
}
