import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { texts } from './texts'

/** Reports a failure that has no text of its own. `id` names the toast in analytics. */
export function showErrorToast(id = 'genericError', description = t(texts.genericErrorDescription)) {
  emit('toast.showToast', {
    id,
    title: t(texts.genericErrorTitle),
    description,
    icon: { name: 'alert' },
    style: 'error',
  })
}
