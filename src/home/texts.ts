export const texts = {
  hello: 'Hello, {firstName}!',
} as const
