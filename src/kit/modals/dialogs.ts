import type { Component } from 'vue'
import type { ModalName } from './priorities'

/**
 * The dialogs of one folder, in its file `dialogs.ts` as `export const dialogs: Dialogs`. Each is a component around
 * `<Modalizer name="…">`; it is loaded when somebody opens the modal of that name for the first time.
 */
export type Dialogs = Partial<Record<ModalName, () => Promise<{ default: Component }>>>
