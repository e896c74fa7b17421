import { emit, on } from '../../base/events'
import type { Id, XY } from '../../base/records/common'
import { t } from '../../base/translator'

export type LocationChange = [
  buildingShortname: string,
  floorName: string,
  zoneID: Id,
  zoneName: string | undefined,
  coordinates: XY | undefined,
  method: string,
]

declare module '../../base/events' {
  interface Events {
    /** Requests a location change. Shows the loading bar meanwhile, and a toast if it fails. */
    'Location.changeLocation': LocationChange
    'LoaderBar.start': undefined
    'LoaderBar.success': undefined
  }
}

/** The message is user-facing and not yet translated. */
export class LocationChangeError extends Error {
  constructor(
    message: string,
    readonly status: number,
  ) {
    super(message)
  }
}

/** @param error Its message is not yet translated. */
export const showMoveError = ({ message }: LocationChangeError) =>
  emit('toast.showToast', {
    id: 'locationChangeFailed',
    description: t(message),
    icon: { name: 'alert' },
    style: 'error',
  })

/** Carries out the location changes that an event requests. */
export function runRequestedLocationChanges(changeLocation: (...change: LocationChange) => Promise<unknown>) {
  on('Location.changeLocation', change => {
    emit('LoaderBar.start')
    void changeLocation(...change)
      .catch(showMoveError)
      .finally(() => emit('LoaderBar.success'))
  })
}
