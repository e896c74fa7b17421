/** The colours of the characters that `coworker.vue` draws. */
export const people = {
  bun: { skin: '#d79b74', hair: '#2e2559', top: 'var(--cool)' },
  curls: { skin: '#8c5a3c', hair: '#1f1840', top: 'var(--lamp-2)' },
  beard: { skin: '#f2c3a0', hair: '#b5532a', top: '#8c7fd6' },
  grey: { skin: '#e9b797', hair: '#cbc5d8', top: '#9fd0ac' },
}

export type Person = keyof typeof people
