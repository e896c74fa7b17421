import type { Ms } from '../../src/base/records/common'
import type { DataType, StreamFailure } from '../../src/base/records/stream'
import type { User } from '../session/users'
import type { World } from '../world'

/** The unvalidated parameters of a stream request. */
export type Params = Record<string, unknown>
export type Contents = Record<string, unknown>

/** The handlers for one data type of the stream. */
export interface Source {
  /** Returns the current data. One-time notices, such as a released desk, are omitted if they predate `since`. */
  read: (world: World, user: User, params: Params, since: Ms) => Contents
  /** Handlers by action name. After an action, the changed data is pushed to subscribers. */
  actions: Partial<Record<string, (world: World, user: User, params: Params) => Contents | void>>
}

export type Sources = Record<DataType, Source>

/** Throw this from a handler to send a failure response on the stream. */
export class StreamErrorBody extends Error {
  constructor(readonly failure: StreamFailure) {
    super(failure.errorMessage)
  }
}
