import type { GenericSchema } from 'valibot'
import { ref, shallowRef } from 'vue'
import { parseReply } from '../../base/parse-reply'
import type { DataType } from '../../base/records/stream'
import { RequestStatus } from '../../base/request-status'
import { websocketService } from './websocket-service'

/** What a store keeps of data that are followed from the start to the end of the page. */
export function createSubscription<T>(dataType: DataType, schema: GenericSchema) {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const response = shallowRef(parseReply<T>(schema, {}))

  function subscribe() {
    status.value = RequestStatus.PENDING
    const failed = () => (status.value = RequestStatus.UNINITIALIZED)
    const onData = (data: unknown) => {
      response.value = parseReply<T>(schema, data)
      status.value = RequestStatus.RESPONDED
    }
    websocketService.subscribe(dataType, onData, { failed })
  }

  return { status, response, subscribe }
}
