/*
 * Defines demo dialogs for the modal system: two that can open each other, and two prompts that
 * are rendered by `ModalContent` and get their texts as props.
 */
import { h, type Component } from 'vue'
import DialogPanel from './dialog-panel.vue'
import ModalContent from './modal-content.vue'
import { modalizer } from './modalizer'
import Modalizer from './modalizer.vue'
import type { Dialogs, ModalName } from './priorities'

interface PromptProps {
  title: string
  text: string
  buttonPositive: string
  buttonNegative: string
  closeButton?: boolean
}

/**
 * Declaration merging adds the two prompts and the props they take to the interface in
 * `priorities`.
 */
declare module './priorities' {
  interface QueuedModals {
    'gallery-question': PromptProps
    'gallery-takeover': PromptProps
  }
}

/**
 * The components are already imported. The promise only gives them the shape of a lazy import,
 * which `Dialogs` requires.
 */
const load = (component: Component) => () => Promise.resolve({ default: component })

/** A demo dialog that opens another one. The dialog with the lower priority number is displayed. */
const stacked = (name: ModalName, other: ModalName) =>
  load(() =>
    h(Modalizer, { name, overlayClickCloses: true }, () =>
      h(DialogPanel, {
        title: name,
        buttonPositive: `Open ${other}`,
        buttonNegative: `Close ${name}`,
        // Does not close this dialog, so both are open at once and the priority decides which is
        // displayed.
        onPositive: () => modalizer(other).open(),
        onNegative: () => modalizer(name).close(),
      }),
    ),
  )

export const galleryDialogs: Dialogs = {
  airStatusModal: stacked('airStatusModal', 'warningModal'),
  warningModal: stacked('warningModal', 'airStatusModal'),
  'gallery-question': load(ModalContent),
  'gallery-takeover': load(ModalContent),
}
