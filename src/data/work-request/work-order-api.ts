import { is, literal, looseObject } from 'valibot'
import { request } from '../../base/http'
import type { Id } from '../../base/records/common'

/** In ms. Without a limit, a dead connection would keep "Submit" disabled until the app restarts. */
const TIMEOUT = 30_000

export interface WorkOrderRequest {
  tags: string[]
  comment: string
  isAnonymous: boolean
  /** The desk that the request is about. */
  deskId: Id | null
}

/** Rejects unless the response has `success: true`. */
export async function submitWorkOrder(order: WorkOrderRequest): Promise<void> {
  const reply = await request('json', 'POST', '/work_order/', { body: order, timeout: TIMEOUT })
  if (!is(looseObject({ success: literal(true) }), reply)) throw new Error('Work Request submission failed')
}
