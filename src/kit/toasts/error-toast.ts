import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { texts } from './texts'

/** Reports that a request got no response, so that nobody knows whether the server has carried it out. */
export function showUnknownOutcomeToast(id = 'unknownOutcome', description = t(texts.unknownOutcomeDescription)) {
  emit('toast.showToast', {
    id,
    title: t(texts.unknownOutcomeTitle),
    description,
    icon: { name: 'alert' },
    style: 'error',
  })
}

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
