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

/** A floor brings thousands of bookings, so none is copied. */
const booking = custom<TimeRange>(value => {
  const { start, end } = (value ?? {}) as Partial<TimeRange>
  return typeof start === 'number' && typeof end === 'number'
})
const place = looseObject({ id, events: listOf(booking) })

interface LiveList<T> {
  status: Ref<RequestStatus>
  records: Map<Id, T>
  all: ComputedRef<readonly T[]>
  /** The records as they came. */
  sources: Map<Id, unknown>
  subscription: SharedSubscription<TimeRange>
}

/** What the server is asked for; without a window, what is usual. */
type BuildParams = (window?: TimeRange) => { floorId: Id }

/**
 * What a store keeps of the stream: lists of desks or rooms, mostly by floor. Every record is replaced by itself, so that
 * nothing is computed again for a desk because another one changed.
 */
export function createLiveLists<T extends { id: Id; floorId: Id }>(dataType: 'desk' | 'room') {
  /** Whether this user has the stream; null until that is known. */
  const enabled = ref<boolean | null>(null)
  const lists = shallowReactive(new Map<Id, LiveList<T>>())
  const statusOf = (key: Id) => lists.get(key)?.status.value

  function createList(buildParams: BuildParams): LiveList<T> {
    const records = shallowReactive(new Map<Id, T>())
    const list: LiveList<T> = {
      status: ref<RequestStatus>(RequestStatus.UNINITIALIZED),
      records,
      all: computed(() => [...records.values()]),
      sources: new Map(),
      subscription: new SharedSubscription(window => follow(list, buildParams(window))),
    }
    return list
  }

  /** The old records stay until the new ones are there, and after the end. */
  function follow(list: LiveList<T>, params: { floorId: Id }): () => void {
    list.status.value = RequestStatus.PENDING
    const end = websocketService.subscribe(dataType, data => replace(list, data, params.floorId), {
      params,
      failed: () => (list.status.value = RequestStatus.UNINITIALIZED),
    })
    return () => {
      end()
      list.status.value = RequestStatus.DEACTIVATED
    }
  }

  function replace({ status, records, sources }: LiveList<T>, data: StreamData, floorId: Id) {
    const gone = new Set(sources.keys())
    for (const entry of entriesOf(data)) {
      if (!deepEqual(sources.get(entry.id), entry)) {
        const { success, output } = safeParse(place, entry)
        if (!success) continue
        sources.set(entry.id, entry)
        records.set(entry.id, { ...(output as unknown as T), floorId })
      }
      gone.delete(entry.id)
    }
    for (const id of gone) {
      sources.delete(id)
      records.delete(id)
    }
    status.value = RequestStatus.RESPONDED
  }

  /** Keeps a list alive until the result is called. Who wants another window than usual gets it for all. */
  function acquire(key: Id, buildParams: BuildParams, window?: TimeRange): () => void {
    if (!key || enabled.value === false) return () => {}
    if (!lists.has(key)) lists.set(key, createList(buildParams))
    return lists.get(key)!.subscription.acquire(window)
  }

  return {
    enabled,
    acquire,
    /** The usual window has moved on. */
    refreshDefault: () => lists.forEach(({ subscription }) => subscription.refreshDefault()),
    all: (key: Id): readonly T[] => lists.get(key)?.all.value ?? [],
    find: (key: Id, id: Id) => lists.get(key)?.records.get(id),
    loading: (key: Id) => enabled.value !== false && statusOf(key) === RequestStatus.PENDING,
    loaded: (key: Id) => statusOf(key) === RequestStatus.RESPONDED,
    /** Nothing is on its way: there is an answer, there was none, or this user has no stream. */
    settled: (key: Id) => enabled.value === false || (lists.has(key) && statusOf(key) !== RequestStatus.PENDING),
  }
}
