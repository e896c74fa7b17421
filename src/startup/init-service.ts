import { emit, on } from '../base/events'
import { reloadPage } from '../base/page-leave'
import type { Phone } from '../base/phone'
import { initialSteps, type UserServices } from './initial-steps'
import type { UserService } from './session/user-service'

declare module '../base/events' {
  interface Events {
    'InitService.reset': undefined
  }
}

declare module '../base/services' {
  interface ServiceRegistry {
    InitService: InitService
  }
}

/** Runs the startup steps that need a signed-in user, once. `reset` undoes them by reloading the page. */
export class InitService {
  /** Set back to false when startup fails, so that the next `initialize` runs every step again. */
  initialized = false
  #hasBegun = false
  readonly #userKnown: Promise<void>

  constructor(
    private readonly phone: Phone,
    private readonly userService: UserService,
    private readonly services: UserServices,
  ) {
    this.#userKnown = new Promise(resolve => userService.registerCallbacks(() => resolve()))
    on('InitService.reset', () => this.reset())
  }

  readonly initialize = () => {
    if (this.initialized) return
    this.initialized = true
    this.#hasBegun = true
    const { phone, userService, services } = this
    const deps = { phone, userService, services, initService: this }
    const run = (steps: (typeof initialSteps)['now']) => steps.forEach(step => step(deps))
    run(initialSteps.now)
    setTimeout(() => run(initialSteps.nextTurn))
    void this.#userKnown.then(() => run(initialSteps.userKnown))
  }

  /** Reloads the app if startup has begun. Returns whether it had. */
  reset(): boolean {
    if (this.#hasBegun) {
      emit('tracker.reset')
      reloadApp()
    }
    return this.#hasBegun
  }
}

/** Reloads the app at its default screen, replacing the current history entry. */
export function reloadApp() {
  const { origin, pathname } = location
  // Navigating to a URL that differs only in its hash would not reload the page.
  if (location.hash || location.search) history.replaceState(null, '', origin + pathname)
  reloadPage()
}
