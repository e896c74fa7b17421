import { emit } from './events'

declare module './events' {
  interface Events {
    'RavenService.captureException': unknown
  }
}

/** Tells the maker of a fault that the app survived; the caller goes on as if nobody listened. */
export const captureException = (error: unknown) => emit('RavenService.captureException', error)
