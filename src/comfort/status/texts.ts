/** Tags mark words as warm, cool or neutral, and break lines. */
export const texts = {
  requestReminder: 'Periodically requesting at various times helps Auralo learn to keep the temperature just right.',
  vestrelRequestReminder:
    'The Heating and Cooling systems of this building are designed to be highly efficient. As such, it will take a moment for the change in temperature to be felt.',
  vestrelPostStatus:
    'To comply with the high efficiency standards of the building, Auralo is limited to changing the temperature by only one degree. If desired, the temperature can be modified further using the thermostats.',
  feedback: 'Your input helps us improve your experience.',
  buddyModeTwoColleagues: 'as requested by two of your colleagues.',
  buddyModeOneColleague: 'as requested by one of your colleagues.',
  thanks: 'Thanks!',
  auralo: `Thanks for letting us know you're <span class="text-auralo">Auralo</span>!`,
  sending: {
    cool: 'Sending your <span class="text-cool">request</span>.',
    warm: 'Sending your <span class="text-warm">request</span>.',
  },
  received: {
    cool: 'Your <span class="text-cool">request</span> has been received.<br/>Your zone should get <span class="text-cool">cooler</span> shortly.',
    warm: 'Your <span class="text-warm">request</span> has been received.<br/>Your zone should get <span class="text-warm">warmer</span> shortly.',
  },
  transitioning: {
    cool: 'Your zone is transitioning to<br><span class="text-cool">MAXIMUM COOLING</span> mode',
    warm: 'Your zone is transitioning to<br><span class="text-warm">HEATING</span> mode',
    nonCooling: 'Your zone is transitioning to <span class="text-warm">NON-COOLING</span> mode',
  },
  blast: {
    cool: 'Your zone is now in<br><span class="text-cool">MAXIMUM COOLING</span> mode',
    warm: 'Your zone is now in<br><span class="text-warm">HEATING</span> mode',
    nonCooling: 'Your zone is now in<br><span class="text-warm">NON-COOLING</span> mode',
  },
  vote: {
    cool: {
      own: 'Your <span class="text-cool">Cool My Space</span> request has been received.',
      ownNext:
        'If there is one more <span class="text-cool">Cool My Space</span> request in your Buddy Mode zone, Auralo will cool your space.',
      other: 'Someone requested <span class="text-cool">Cool My Space</span> in your Buddy Mode zone.',
      next: 'If there is one more <span class="text-cool">Cool My Space</span> request in your zone, Auralo will cool your space.',
    },
    warm: {
      own: 'Your <span class="text-warm">Warm My Space</span> request has been received.',
      ownNext:
        'If there is one more <span class="text-warm">Warm My Space</span> request in your Buddy Mode zone, Auralo will warm your space.',
      other: 'Someone requested <span class="text-warm">Warm My Space</span> in your Buddy Mode zone.',
      next: 'If there is one more <span class="text-warm">Warm My Space</span> request in your zone, Auralo will warm your space.',
    },
  },
  onlyFeedback: {
    sending: 'Thanks for your feedback.',
    cool: 'Thanks for letting us know this </br>location should be <span class="text-cool">cooler</span>.',
    warm: 'Thanks for letting us know this </br>location should be <span class="text-warm">warmer</span>.',
    auralo: 'Thanks for letting us know this </br>location is <span class="text-auralo">auralo</span>!',
  },
  learning: {
    cool: 'Thanks. Your <span class="text-cool">Cool My Space</span> Request has been received.Your zone should get <span class="text-cool">cooler</span> shortly.',
    coolLater: 'Auralo will adjust the settings in your zone to be a bit cooler now and during similar times each day.',
    warm: `Thanks. Your <span class="text-warm">Warm My Space</span> Request has been received.'Your zone should get <span class="text-warm">warmer</span> shortly.`,
    warmLater: 'Auralo will adjust the settings in your zone to be a bit warmer now and during similar times each day.',
    reminder: 'Remember to request periodically, during various times of day, to help Auralo learn what you like!',
  },
  conflict: {
    heading: 'There are differing opinions in your zone right now.',
    noChanges: 'Auralo will make no changes to the current settings for {{time}}.',
    alternative: 'Now is a good time to find an alternate way to stay auralo.',
  },
  afterHours: 'Thanks! We’ve logged your request.',
  notResponding: {
    heading: 'Building Not Responding',
    lines: [
      'Oh no! Auralo has received your request, but your building is not responding.',
      'Requests you make will help Auralo learn to optimize your heating and cooling in the future, but no immediate action can be taken at this time.',
    ],
  },
  noAnswer: { heading: 'Communication Error', lines: ['Oh no! There was an error communicating with Auralo.'] },
  noConnection: {
    heading: 'Communication Error',
    lines: ['Oh no! There was an error communicating with Auralo. Please check your network connection and try again.'],
  },
  lockedOut: { heading: 'Oh no!', lines: ['You can’t make another request yet'] },
  cancel: 'cancel',
  support: 'Questions? Contact Support in the menu.',
} as const
