import type { Ms } from '../../src/base/records/common'
import type { DataType, StreamFailure } from '../../src/base/records/stream'
import type { User } from '../session/users'
import type { World } from '../world'

/** What a message asks for, as it came: nobody has checked it. */
export type Params = Record<string, unknown>
export type Contents = Record<string, unknown>

/** One kind of data on the stream. */
export interface Source {
  /** The data as they stand. What is told only once is left out if it happened before `since`. */
  read: (world: World, user: User, params: Params, since: Ms) => Contents
  /** What the app may have done, by name; whoever watches hears of the change. */
  actions: Partial<Record<string, (world: World, user: User, params: Params) => Contents | void>>
}

export type Sources = Record<DataType, Source>

/** Ends a request on the stream with a failure reply. */
export class StreamErrorBody extends Error {
  constructor(readonly failure: StreamFailure) {
    super(failure.errorMessage)
  }
}
