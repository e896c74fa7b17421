/**
 * Holds the wording for voting, conflicts and cancellation. `opposing` and `cancelling` are named
 * after the two kinds that `startNewAction` passes to the conflict dialog, and they share the same
 * three keys, so a key added to one belongs in the other too. Mind the buttons: "Cancel request"
 * backs out of the vote in `opposing`, whereas "Cancel Request" goes ahead in `cancelling`.
 */
export const texts = {
  coolSpace: 'Cool My Space',
  warmSpace: 'Warm My Space',
  imAuralo: "I'm Auralo",
  anotherRequest: 'You can make another request in',
  voteFailed: 'Your temperature request could not be sent. Please try again.',
  toastTitle: 'The building is working hard to make you auralo!',
  toastDescriptionOne: "But, this zone can't keep up. Auralo is learning from your request's though.",
  toastDescriptionTwo:
    "But, this zone can't keep up. Auralo is learning from your request to optimize your cooling in the future.",

  conflictTitle: 'Differing Opinions in Your Zone',
  conflictLead: 'Doing so will make Auralo take no action in your zone for the next 20 minutes.',
  opposing: {
    confirmationMessage:
      'Your request opposes a request made recently in this zone. Are you sure you want to make this request?',
    confirmButtonText: 'Continue request',
    cancelButtonText: 'Cancel request',
  },
  cancelling: {
    confirmationMessage: 'Are you sure you want to cancel this request?',
    confirmButtonText: 'Cancel Request',
    cancelButtonText: "Don't Cancel Request",
  },

  cancelRequestTitle: 'Cancel Request',
  cancelRequestLead: 'Are you sure you want to cancel this request?',
  noOption: 'No',
  yesOption: 'Yes',
  inFlightCancellation: 'Cancelling request...',
  okStatus: 'ok',
  cancellationDone: 'Your request will be cancelled shortly.',
  cancellationTime: 'This could take up to one minute.',
  errorCancelling: 'Error cancelling your request. Please try again.',
} as const

/**
 * Refers to the entries above instead of repeating them, so a change of wording carries over.
 */
export const sameInOtherLanguages = [texts.okStatus, texts.noOption]
