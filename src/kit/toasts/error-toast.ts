import { emit } from '../../base/events'
import { t } from '../../base/translator'
import { texts } from './texts'

/**
 * Reports that a request got no response, so that nobody knows whether the server has carried it out. A toast with a
 * `notice` stays until the user closes it.
 */
export function showUnknownOutcomeToast(id = 'unknownOutcome', notice?: string) {
  emit('toast.showToast', {
    id,
    title: t(texts.unknownOutcomeTitle),
    description: notice ?? t(texts.unknownOutcomeDescription),
    icon: { name: 'alert' },
    style: 'error',
    ephemeral: notice === undefined,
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
