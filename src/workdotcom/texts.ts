export const texts = {
  salesforceErrorToastTitle: 'Please contact your Salesforce administrator.',
} as const
