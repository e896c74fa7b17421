/**
 * Wording of the lift card: the call form, the progress of a call, and its errors. The keys under
 * `reasons` are data rather than free names, because `use-lift.ts` looks up the server's
 * `errorReason` among them, and renaming one would break that match. For example, `access_denied`
 * shows the sentence about the access control system. A reason without an entry shows
 * `genericErrorDescription` instead, which differs from the entry `unknown`, a reason that has its
 * own text. The error toast has the same title in each case.
 */
export const texts = {
  title: 'Call a lift',
  titleInProgress: 'Calling lift',
  subtitle: 'Make a touchless request for a lift to come to you.',
  subtitleInProgress: 'Your lift has been requested and will arrive shortly.',
  detailsInProgress: 'Please make your way to the lifts.',
  lift: 'Lift',
  awaitingArrival: 'Awaiting Arrival',
  arrived: 'Arrived',
  from: 'From',
  to: 'To',
  call: 'Call Lift',
  callNew: 'Call New Lift',
  sourcePlaceholder: 'Current floor',
  destinationPlaceholder: 'Destination floor',
  genericErrorTitle: 'Elevator Card Error',
  genericErrorDescription: 'Something went wrong',
  /** Error messages, keyed by the lift system's `errorReason`. */
  reasons: {
    area_does_not_exist:
      "An area that isn't available in the building was sent as either the source or destination when the call was made.",
    area_is_locked:
      'An area that was sent when the lift call was made exists, but is locked by the access control system in the building. Such locks can be e.g. permanent, time based, etc.',
    please_wait: "System is currently busy and a lift car can't be assigned for the call.",
    cannot_serve_now:
      'In a case of a landing call an identical landing call already exists in the system and therefore the second one is being cancelled.',
    terminal_is_not_in_use: 'Terminal that was specified when the lift call was made is not in use.',
    invalid_side: 'For one reason or another the system configuration is invalid.',
    no_lifts_available:
      'All the lifts are currently under maintenance and no lift car can be assigned to serve the call.',
    access_denied: 'The access to the building was denied by the access control system.',
    unknown: "The system hasn't given a specific reason for the cancellation.",
  },
} as const
