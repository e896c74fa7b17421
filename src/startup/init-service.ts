import { emit, on } from '../base/events'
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

/** Begins, once, everything that needs a signed-in user, and ends it by starting the page anew. */
export class InitService {
  /** A start that failed is taken back, so that the next one runs every step again. */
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

  /** Tells whether there was anything to end. */
  reset(): boolean {
    if (this.#hasBegun) {
      emit('tracker.reset')
      reloadApp()
    }
    return this.#hasBegun
  }
}

/** Loads the page at its default screen, with no way back to what was there. */
export function reloadApp() {
  const { origin, pathname } = location
  // The same address with another "#" part would not load anything.
  if (location.hash || location.search) history.replaceState(null, '', origin + pathname)
  location.reload()
}
