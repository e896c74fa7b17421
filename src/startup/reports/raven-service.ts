import { on } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import { settings } from '../../base/settings'
import type { ErrorClient } from './error-client'

const LONGEST_QUEUE = 20

/** Tells the maker of the app's faults. Where to is known late, so the first ones wait. */
export class RavenService {
  #client: Promise<ErrorClient> | undefined
  #early: unknown[] = []
  readonly #listening = new AbortController()

  constructor(
    private readonly isMobileApp: boolean,
    /** Loads the reporting client, after the first screen. */
    private readonly load: (dsn: string) => Promise<ErrorClient>,
  ) {
    const { signal } = this.#listening
    window.addEventListener('error', ({ error }) => this.captureException(error), { signal })
    window.addEventListener('unhandledrejection', ({ reason }) => this.captureException(reason), { signal })
    on('RavenService.captureException', error => this.captureException(error))
    on('UserService.newUserInfoFromServer', user => void this.#know(user).catch(console.warn))
  }

  captureException(error: unknown) {
    if (this.#client) void this.#client.then(client => client.captureException(error))
    else if (this.#early.length < LONGEST_QUEUE) this.#early.push(error)
  }

  async #know(user: WhoamiReply) {
    // The phone app has many servers, each with its own address for reports; a web page comes with it.
    const dsn = this.isMobileApp ? user.auralo_raven_public_dsn : settings.ravenPublicDSN
    if (!dsn) return
    this.#client ??= this.load(dsn)
    const client = await this.#client
    client.describe({
      user: { email_suffix: user.email_suffix, encrypted_user_id: user.encrypted_user_id },
      extra: {
        server_package_name: user.package_name,
        server_version: user.version ?? '',
        ...(this.isMobileApp ? { app_version: settings.appVersion, app_build: settings.appBuild } : {}),
      },
      release: this.isMobileApp ? `${settings.appVersion}.${settings.appBuild}` : (user.version ?? ''),
    })
    // From here on the client hears of uncaught errors by itself.
    this.#listening.abort()
    for (const error of this.#early.splice(0)) client.captureException(error)
  }
}
