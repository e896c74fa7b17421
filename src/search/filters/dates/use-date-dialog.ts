import { onScopeDispose } from 'vue'
import { useModals } from '../../../kit/modals/modals-store'
import type { QueuedModals } from '../../../kit/modals/priorities'

/** Returns a function that opens a calendar dialog. The dialog closes with the calling component. */
export function useDateDialog<Name extends Extract<keyof QueuedModals, `search-header-${string}`>>(
  name: Name,
  onChosen: (choice: never) => void,
) {
  const modals = useModals()
  onScopeDispose(() => modals.remove(name))
  return (props: QueuedModals[Name]) =>
    modals.show({
      name,
      props,
      dialogClass: 'search-header-datepicker-dialog',
      resolve: choice => onChosen(choice as never),
    })
}
