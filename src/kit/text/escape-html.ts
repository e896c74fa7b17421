import { t } from '../../base/translator'

const entities: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;', "'": '&#39;' }

export const escapeHtml = (text: string) => text.replace(/[&<>"']/g, character => entities[character]!)

/** Like `t()`, for a text that is rendered as markup, such as a toast's description: the values are escaped. */
export function tEscaped(text: string, params: Readonly<Record<string, string | number | null | undefined>>): string {
  const escaped = Object.entries(params).map(
    ([name, value]) => [name, typeof value === 'string' ? escapeHtml(value) : value] as const,
  )
  return t(text, Object.fromEntries(escaped))
}
