/**
 * Holds the title of an error toast and the label 'Anytime'.
 */
export const texts = {
  salesforceErrorToastTitle: 'Please contact your Salesforce administrator.',
  anytime: 'Anytime',
} as const
