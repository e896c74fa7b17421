import type { StreamFailure } from '../../../base/records/stream'
import { t } from '../../../base/translator'
import { showFailureToast } from '../../form/failure-toast'
import { texts } from './texts'

/** Reports a failed desk action: with the server's reason if `failure` has one, otherwise with the general texts. */
export function showDeskFailureToast(id: string, failure?: Partial<StreamFailure>) {
  showFailureToast(id, { title: t(texts.toastErrorTitle), description: t(texts.toastErrorDescription) }, failure)
}
