import type { Component } from 'vue'

/** Of all open dialogs the one with the lowest number shows. No two share one; a new dialog takes a free one. */
export const priorities = {
  reloadModal: 1,
  sessionTimeoutModal: 2,
  appPromptAfterAuthModal: 3,
  onboardingModal: 4,
  tutorialSequenceModal: 5,
  setDeskIntroModal: 6,
  anytimeBookingConfirmationModal: 8,
  removeMeetingModal: 9,
  rateExperienceModal: 10,
  conflictPreventionModal: 12,
  cancelRequestModal: 13,
  learningModal: 14,
  contactSupportModal: 15,
  airStatusModal: 16,
  warningModal: 17,
  preConnectModal: 18,
  findCoworkersModal: 19,
  sceneControlModal: 20,
  lightControlModal: 21,
  starRatingModal: 22,
  calendarPermissionModal: 23,
  deskCancelModal: 24,
  notificationPermissionModal: 25,
  cameraPermissionModal: 26,
  workdotcomShiftDeclineModal: 27,
  workdotcomAvailabilityPageModal: 28,
  deskAutoCancelModal: 29,
  lockerCardModal: 30,
  deskCheckInModal: 31,
} as const

export type ModalName = keyof typeof priorities

/**
 * The props and the result of the stacked dialogs that `openDialog` opens. Each folder adds its own by declaration
 * merging, in its `dialogs.ts`.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface DialogContracts {}

/** A row of `DialogContracts`. The component takes `Props` and emits `done` with `Result`. */
export interface DialogContract<Props = Record<string, never>, Result = never> {
  props: Props
  result: Result
}

/**
 * The other dialogs wait for their turn, whatever they are: `openDialog(name, props)`. Each folder adds its
 * own by declaration merging, with the props of its component.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface QueuedModals {}

export type DialogName = ModalName | keyof QueuedModals

/**
 * The dialogs of one folder, in its file `dialogs.ts` as `export const dialogs: Dialogs`. Each is loaded when somebody
 * opens it for the first time. One with a number is a component around `<Modalizer name="…">`, the others are only
 * what stands inside the dialog, usually a `<ModalContent>`.
 */
export type Dialogs = Partial<Record<DialogName, () => Promise<{ default: Component }>>>
