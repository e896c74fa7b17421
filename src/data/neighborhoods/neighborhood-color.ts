/** The server may omit the "#" of a hex colour, and sends "0" or nothing for no colour. Returns "" for no colour. */
export function toCssColor(color: string | null | undefined): string {
  const text = String(color ?? '')
  if (text === '0') return ''
  return /^[\da-f]{3,8}$/i.test(text) ? `#${text}` : text
}
