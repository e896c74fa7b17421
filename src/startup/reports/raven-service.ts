import { on } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import { settings } from '../../base/settings'
import type { ErrorClient } from './error-client'

const LONGEST_QUEUE = 20

/** Tells the maker of the app's faults. Those that come before the reporting client wait for it. */
export class RavenService {
  #client: ErrorClient | undefined
  #isLoading = false
  #user: WhoamiReply | undefined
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
    on('UserService.newUserInfoFromServer', user => {
      this.#user = user
      this.#describe()
      // The phone app has many servers, each with its own address for reports; a web page comes with it.
      if (isMobileApp) void this.#start(user.auralo_raven_public_dsn)
    })
    if (!isMobileApp) void this.#start(settings.ravenPublicDSN)
  }

  captureException(error: unknown) {
    if (this.#client) this.#client.captureException(error)
    else if (this.#early.length < LONGEST_QUEUE) this.#early.push(error)
  }

  async #start(dsn: string | undefined) {
    if (!dsn || this.#isLoading) return
    this.#isLoading = true
    try {
      this.#client = await this.load(dsn)
    } catch (error) {
      return console.warn(error)
    }
    // From here on the client hears of uncaught errors by itself.
    this.#listening.abort()
    this.#describe()
    for (const error of this.#early.splice(0)) this.#client.captureException(error)
  }

  #describe() {
    const user = this.#user
    if (!user) return
    this.#client?.describe({
      user: { email_suffix: user.email_suffix, encrypted_user_id: user.encrypted_user_id },
      extra: {
        server_package_name: user.package_name,
        server_version: user.version ?? '',
        ...(this.isMobileApp ? { app_version: settings.appVersion, app_build: settings.appBuild } : {}),
      },
      release: this.isMobileApp ? `${settings.appVersion}.${settings.appBuild}` : (user.version ?? ''),
    })
  }
}
