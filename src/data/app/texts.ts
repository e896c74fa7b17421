/**
 * Messages for failed requests, chosen by HTTP status in `transformHttpError`; `tryAgain` covers
 * statuses without a message of their own.
 */
export const texts = {
  unreachable:
    'The server could not be reached. Please check that your device is connected to the internet and try again.',
  reload: 'Please reload the page and try again.',
  buildingSilent: 'The server had trouble communicating with your building. Please try again.',
  serverError: 'The server encountered an error. Please try again.',
  tryAgain: 'Please try again.',
} as const
