import { custom, looseObject, safeParse } from 'valibot'
import { computed, ref, shallowReactive, type ComputedRef, type Ref } from 'vue'
import { id, listOf } from '../../base/parse-reply'
import type { Id } from '../../base/records/common'
import { RequestStatus } from '../../base/request-status'
import type { TimeRange } from '../../base/time/time-utils'
import { deepEqual } from '../../base/utils/object-utils'
import { entriesOf } from '../stream/data-sets'
import type { StreamData } from '../stream/messages'
import { SharedSubscription } from './shared-subscription'
import { websocketService } from '../stream/websocket-service'

/** A floor has thousands of bookings, so they are checked in place; an object schema would copy each one. */
const booking = custom<TimeRange>(value => {
  const { start, end } = (value ?? {}) as Partial<TimeRange>
  return typeof start === 'number' && typeof end === 'number'
})
const place = looseObject({ id, events: listOf(booking) })

interface LiveList<T> {
  status: Ref<RequestStatus>
  records: Map<Id, T>
  all: ComputedRef<readonly T[]>
  /** The raw entries from the server, kept to detect which records changed. */
  sources: Map<Id, unknown>
  subscription: SharedSubscription<TimeRange>
}

/** Builds the subscription's request parameters. Without a window, it uses the default one. */
type BuildParams = (window?: TimeRange) => { floorId: Id }

/**
 * Store state for live lists of desks or rooms, usually keyed by floor. Records are replaced individually, so a
 * change to one desk does not recompute values that depend on another.
 */
export function createLiveLists<T extends { id: Id; floorId: Id }>(dataType: 'desk' | 'room') {
  /** Whether the WebSocket stream is enabled for this user; null until known. */
  const enabled = ref<boolean | null>(null)
  const lists = shallowReactive(new Map<Id, LiveList<T>>())
  /** Keys are strings, so that an id from a URL finds a numeric one. Records keep their ids as the server sent them. */
  const getList = (key: Id) => lists.get(String(key))
  const statusOf = (key: Id) => getList(key)?.status.value

  function createList(buildParams: BuildParams): LiveList<T> {
    const records = shallowReactive(new Map<Id, T>())
    const list: LiveList<T> = {
      status: ref<RequestStatus>(RequestStatus.UNINITIALIZED),
      records,
      all: computed(() => [...records.values()]),
      sources: new Map(),
      subscription: new SharedSubscription(window => subscribe(list, buildParams(window))),
    }
    return list
  }

  /** Existing records are kept until new data arrives, and also after unsubscribing. */
  function subscribe(list: LiveList<T>, params: { floorId: Id }): () => void {
    list.status.value = RequestStatus.PENDING
    const unsubscribe = websocketService.subscribe(dataType, data => replace(list, data, params.floorId), {
      params,
      failed: () => (list.status.value = RequestStatus.UNINITIALIZED),
    })
    return () => {
      unsubscribe()
      list.status.value = RequestStatus.DEACTIVATED
    }
  }

  function replace({ status, records, sources }: LiveList<T>, data: StreamData, floorId: Id) {
    const removedIds = new Set(sources.keys())
    for (const entry of entriesOf(data)) {
      const key = String(entry.id)
      if (!deepEqual(sources.get(key), entry)) {
        const { success, output } = safeParse(place, entry)
        if (!success) continue
        sources.set(key, entry)
        records.set(key, { ...(output as unknown as T), floorId })
      }
      removedIds.delete(key)
    }
    for (const id of removedIds) {
      sources.delete(id)
      records.delete(id)
    }
    status.value = RequestStatus.RESPONDED
  }

  /** Subscribes to a list and returns an unsubscribe function. A custom `window` applies to all of its subscribers. */
  function acquire(key: Id, buildParams: BuildParams, window?: TimeRange): () => void {
    if (!key || enabled.value === false) return () => {}
    if (!getList(key)) lists.set(String(key), createList(buildParams))
    return getList(key)!.subscription.acquire(window)
  }

  return {
    enabled,
    acquire,
    /** Whether any list has been subscribed yet. */
    isUsed: computed(() => lists.size > 0),
    /** Resubscribes the lists that use the default time window. Call it when that window changes. */
    refreshDefault: () => lists.forEach(({ subscription }) => subscription.refreshDefault()),
    /** Retries a list whose request has failed. */
    resubscribe: (key: Id) => getList(key)?.subscription.reopen(),
    all: (key: Id): readonly T[] => getList(key)?.all.value ?? [],
    find: (key: Id, id: Id) => getList(key)?.records.get(String(id)),
    loading: (key: Id) => enabled.value !== false && statusOf(key) === RequestStatus.PENDING,
    loaded: (key: Id) => statusOf(key) === RequestStatus.RESPONDED,
    /** True when there is nothing to wait for: the request succeeded or failed, or the stream is disabled. */
    settled: (key: Id) =>
      enabled.value === false ||
      statusOf(key) === RequestStatus.RESPONDED ||
      statusOf(key) === RequestStatus.UNINITIALIZED,
  }
}
