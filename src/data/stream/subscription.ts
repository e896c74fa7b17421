import { ref, shallowRef } from 'vue'
import { parsePartialReply, type PartialSchema } from '../../base/parse-reply'
import type { DataType } from '../../base/records/stream'
import { RequestStatus } from '../../base/request-status'
import { websocketService } from './websocket-service'

/** Store state for a subscription that lasts until the page is closed. */
export function createSubscription<T>(dataType: DataType, schema: PartialSchema<T>) {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const hasFailed = ref(false)
  const response = shallowRef(parsePartialReply<T>(schema, {}))

  let unsubscribe: (() => void) | undefined

  /** Call it again to retry after a failure. */
  function subscribe() {
    unsubscribe?.()
    status.value = RequestStatus.PENDING
    hasFailed.value = false
    const failed = () => {
      status.value = RequestStatus.UNINITIALIZED
      hasFailed.value = true
    }
    const onData = (data: unknown) => {
      response.value = parsePartialReply<T>(schema, data)
      status.value = RequestStatus.RESPONDED
      hasFailed.value = false
    }
    unsubscribe = websocketService.subscribe(dataType, onData, { failed })
  }

  /** Fetches the data again. `response` has them once this resolves. */
  async function refresh(): Promise<void> {
    await websocketService.doAction({ action: 'retrieve', dataType })
  }

  return { status, hasFailed, response, subscribe, refresh }
}
