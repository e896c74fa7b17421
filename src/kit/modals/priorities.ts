import type { Component } from 'vue'

/** The stacked dialogs. Of all open ones, the lowest number is displayed. Each number must be unique. */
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
 * The props of the queued dialogs, which are displayed one at a time in the order opened. Each folder adds its own by
 * declaration merging.
 */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface QueuedModals {}

export type DialogName = ModalName | keyof QueuedModals

/**
 * A folder's dialog loaders, exported from its `dialogs.ts` as `dialogs`. Each dialog is loaded when it is first
 * opened. A stacked dialog (listed in `priorities`) wraps itself in `<Modalizer name="…">`; a queued dialog provides
 * only its content, usually a `<ModalContent>`.
 */
export type Dialogs = Partial<Record<DialogName, () => Promise<{ default: Component }>>>
