/*
 * Runs up to two demo servers in one process. A neighbour holding only `fay` starts first on the
 * next port, because the main server needs its URL as an option. If the neighbour fails to start,
 * the main server runs without it. Startup errors about the main port become a hint and exit code
 * 1.
 */
import { accounts, emailOf, passwordOf } from './seed/accounts'
import { createDemoServer, type DemoServerOptions } from './server'

/** Starts the demo server and prints its URL and the demo accounts. */
export async function openBuilding(options: DemoServerOptions): Promise<void> {
  const { PORT = '4300', DEMO_SEED = '0', DEMO_NOW } = process.env
  // Values in `options` override these, since they are spread later.
  const start = {
    port: Number(PORT),
    seed: Number(DEMO_SEED),
    ...(DEMO_NOW ? { now: DEMO_NOW } : {}),
    onUnexpected: (description: string) => console.warn(`Unhandled request: ${description}`),
  }
  try {
    // A second company's server, to demonstrate switching servers in the phone app.
    const neighbour = await createDemoServer({ ...start, ...options, port: start.port + 1, people: ['fay'] }).catch(
      () => undefined,
    )
    const { url } = await createDemoServer({ ...start, ...options, ...(neighbour && { neighbour: neighbour.url }) })
    console.log(announcement(url))
  } catch (error) {
    // Errors without a code get an empty string here, which is not in the list, so they are
    // rethrown.
    const { code = '' } = error as NodeJS.ErrnoException
    if (!['EADDRINUSE', 'EACCES', 'ERR_SOCKET_BAD_PORT'].includes(code)) throw error
    console.error(`Port ${PORT} is not available. Free it or choose another, for example: PORT=4310 npm start`)
    process.exit(1)
  }
}

function announcement(url: string): string {
  const rows = accounts.map(account => [emailOf(account), passwordOf(account), account.shows])
  const table = [['E-mail', 'Password', 'Shows'], ...rows]
  // Only the first two columns are measured. The last one falls back to a width of 0 and stays
  // unpadded, so rows have no trailing spaces.
  const widths = [0, 1].map(column => Math.max(...table.map(row => row[column]!.length)))
  const lines = table.map(row => `  ${row.map((cell, column) => cell.padEnd(widths[column] ?? 0)).join('   ')}`)
  return `
  Auralo is ready:   ${url}
  as the phone app:  ${url.replace('//localhost', '//phone.birch.localhost')}
  as the kiosk:      ${url}/kiosk?zoom=1.5 (1920 x 1080, sign in as kiosk@birch.test)
                     ${url}/kiosk?zoom=1.25 (1080 x 1920, sign in as tower@birch.test)

${lines.join('\n')}

  Press Ctrl+C to stop.
`
}
