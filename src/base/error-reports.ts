import type { Properties } from './analytics'
import { emit } from './events'

declare module './events' {
  interface Events {
    'RavenService.captureException': unknown
    /** The app cannot start; the properties go to analytics. */
    AppLoadError: Properties
  }
}

/** Sends a non-fatal error to error reporting. */
export const captureException = (error: unknown) => emit('RavenService.captureException', error)
