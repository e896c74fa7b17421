/** Whether a value was entered. `false` and 0 count; whitespace and an empty list do not. */
export function validateRequired(value: unknown): boolean {
  if (Array.isArray(value)) return value.length > 0
  // Selected records are stored as JSON, where an empty string is two quotes.
  return value !== null && value !== undefined && value !== '""' && String(value as string).trim() !== ''
}

const EMAIL = (() => {
  const word = '[^\\s<>()[\\].,;:@"]'
  return new RegExp(`^(${word}+(\\.${word}+)*|".+")@(${word}+\\.)+${word}{2,}$`)
})()

export const validateEmail = (value: unknown): boolean => EMAIL.test(String(value as string))

const ADDRESS = /^[^@,\s]{1,64}@[^@,\s]{1,255}$/

/** Splits a comma-separated list of e-mail addresses. Returns undefined if any is invalid by the server's rule. */
export function multiEmail(text: string): string[] | undefined {
  if (!text) return []
  const addresses = text.split(',').map(address => address.trim())
  return addresses.every(address => ADDRESS.test(address)) ? addresses : undefined
}

/** Whether the text contains markup or links, which the server rejects. */
export const mustEscape = (text: string): boolean => /<[^>]+>|[\S\n]:\/\/[\S\n]|mailto:[\S\n]/i.test(text)
