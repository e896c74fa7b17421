import type { Properties } from './analytics'
import { emit } from './events'

declare module './events' {
  interface Events {
    'RavenService.captureException': unknown
    /** The app cannot start; the properties go to analytics. */
    AppLoadError: Properties
  }
}

/** Tells the maker of a fault that the app survived; the caller goes on as if nobody listened. */
export const captureException = (error: unknown) => emit('RavenService.captureException', error)
