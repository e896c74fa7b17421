import { on } from '../../base/events'
import type { WhoamiReply } from '../../base/records/session'
import { settings } from '../../base/settings'
import type { ErrorClient } from './error-client'

const MAX_QUEUE_LENGTH = 20

/** Sends errors to the error reporting service. Errors are queued until the reporting client has loaded. */
export class RavenService {
  #client: ErrorClient | undefined
  #isLoading = false
  #user: WhoamiReply | undefined
  #queue: unknown[] = []
  readonly #listening = new AbortController()

  constructor(
    private readonly isMobileApp: boolean,
    /** Loads the reporting client, after the first screen. */
    private readonly load: (dsn: string) => Promise<ErrorClient>,
  ) {
    const { signal } = this.#listening
    // Events without an error are warnings of the browser, such as "ResizeObserver loop completed".
    window.addEventListener('error', ({ error }) => void (error && this.captureException(error)), { signal })
    on('RavenService.captureException', error => this.captureException(error))
    on('UserService.newUserInfoFromServer', user => {
      this.#user = user
      this.#setContext()
      // On the phone the DSN depends on the server and arrives with the user. On the web it is in the page settings.
      if (isMobileApp) void this.#start(user.auralo_raven_public_dsn)
    })
    if (!isMobileApp) void this.#start(settings.ravenPublicDSN)
  }

  captureException(error: unknown) {
    if (this.#client) this.#client.captureException(error)
    else if (this.#queue.length < MAX_QUEUE_LENGTH) this.#queue.push(error)
  }

  async #start(dsn: string | undefined) {
    if (!dsn || this.#isLoading) return
    this.#isLoading = true
    try {
      this.#client = await this.load(dsn)
    } catch (error) {
      return console.warn(error)
    }
    // The client now captures uncaught errors with its own global handlers.
    this.#listening.abort()
    this.#setContext()
    for (const error of this.#queue.splice(0)) this.#client.captureException(error)
  }

  #setContext() {
    const user = this.#user
    if (!user) return
    this.#client?.setContext({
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
