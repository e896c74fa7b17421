/** Something was filled in: "no" and 0 count, blanks and an empty list do not. */
export function validateRequired(value: unknown): boolean {
  if (Array.isArray(value)) return value.length > 0
  // A chosen record is kept as JSON, whose empty text is two quotes.
  return value !== null && value !== undefined && value !== '""' && String(value as string).trim() !== ''
}

const EMAIL = (() => {
  const word = '[^\\s<>()[\\].,;:@"]'
  return new RegExp(`^(${word}+(\\.${word}+)*|".+")@(${word}+\\.)+${word}{2,}$`)
})()

export const validateEmail = (value: unknown): boolean => EMAIL.test(String(value as string))

const ADDRESS = /^[^@,\s]{1,64}@[^@,\s]{1,255}$/

/** The addresses of a list with commas, by the server's own rule; nothing when one of them is none. */
export function multiEmail(text: string): string[] | undefined {
  if (!text) return []
  const addresses = text.split(',').map(address => address.trim())
  return addresses.every(address => ADDRESS.test(address)) ? addresses : undefined
}

/** The server refuses messages with markup or links. */
export const mustEscape = (text: string): boolean => /<[^>]+>|[\S\n]:\/\/[\S\n]|mailto:[\S\n]/i.test(text)
