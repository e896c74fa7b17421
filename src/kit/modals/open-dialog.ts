import { shallowReactive } from 'vue'
import { modalizer } from './modalizer'
import { useModals, type ModalRequest } from './modals-store'
import { priorities, type DialogContracts, type ModalName, type QueuedModals } from './priorities'

interface DialogOptions {
  /** Closes the dialog when the user leaves the current page. */
  closeWithPage?: boolean
}
type QueuedOptions = DialogOptions & Omit<ModalRequest, 'name' | 'props' | 'resolve' | 'reject' | 'onClosed'>

interface OpenDialog {
  /** The opener's props and the listener for the `done` event. */
  bindings: object
  settle: () => void
}

/** What `modal-layer.vue` binds to each stacked dialog. `null` marks a closed one, whose component is unmounted. */
export const openDialogs = shallowReactive(new Map<ModalName, OpenDialog | null>())
const pageDialogs = new Set<() => void>()

let hosts = 0

/**
 * Announces a `modal-layer.vue`, which may still have to load: until then, opened dialogs wait for it. Returns a
 * function that withdraws the announcement.
 */
export function announceDialogHost() {
  hosts++
  return () => void hosts--
}

/**
 * Opens a dialog with props and settles when it has closed, for whatever reason. It rejects only where nothing displays
 * dialogs, such as in a test that has not called `mountDialogs`.
 *
 * A stacked dialog (`DialogContracts`) closes by emitting `done` with its result. Any other close gives `undefined`,
 * and so does a newer call for the same dialog.
 *
 * A queued dialog (`QueuedModals`) gives `true` when it is resolved, `false` when it is rejected or dismissed, and
 * `undefined` for its close button or when one of that name is already queued.
 */
export function openDialog<Name extends keyof DialogContracts>(
  name: Name,
  props: DialogContracts[Name]['props'],
  options?: DialogOptions,
): Promise<DialogContracts[Name]['result'] | undefined>
export function openDialog<Name extends keyof QueuedModals>(
  name: Name,
  props: QueuedModals[Name],
  options?: QueuedOptions,
): Promise<boolean | undefined>
export function openDialog(name: string, props: object, { closeWithPage, ...options }: QueuedOptions = {}) {
  return new Promise<unknown>(resolve => {
    if (!hosts) throw new Error(`${name} was opened, but no dialog host is mounted (in a test, call mountDialogs)`)
    const settle = (result: unknown) => {
      pageDialogs.delete(close)
      resolve(result)
    }
    const close =
      name in priorities
        ? openStacked(name as ModalName, props, settle)
        : openQueued({ ...options, name, props } as ModalRequest, settle)
    if (closeWithPage) pageDialogs.add(close)
  })
}

/** The shell calls this when another page takes the place of the current one. */
export function closePageDialogs() {
  for (const close of [...pageDialogs]) close()
}

function openStacked(name: ModalName, props: object, settle: (result: unknown) => void) {
  const modal = modalizer(name)
  let result: unknown
  const onDone = (value: unknown) => {
    result ??= value
    modal.close()
  }
  // The modalizer opens and closes in microtasks; a close that was requested earlier must not end this opening.
  queueMicrotask(() => {
    const stopListening = modal.onClose(() => {
      openDialogs.set(name, null)
      dialog.settle()
    })
    const dialog: OpenDialog = {
      bindings: { ...props, onDone },
      settle() {
        stopListening()
        settle(result)
      },
    }
    openDialogs.get(name)?.settle()
    openDialogs.set(name, dialog)
  })
  modal.open()
  return () => modal.close()
}

function openQueued(request: ModalRequest, settle: (result: unknown) => void) {
  const modals = useModals()
  let result: boolean | undefined
  const isQueued = modals.show({
    ...request,
    resolve: () => (result = true),
    reject: () => (result = false),
    onClosed: () => settle(result),
  })
  if (!isQueued) queueMicrotask(() => settle(undefined))
  return () => modals.remove(request.name)
}
