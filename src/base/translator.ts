import { shallowRef } from 'vue'
import { languages, type Language } from './languages'

const table = shallowRef<Readonly<Record<string, string>>>({})

/** From now on texts show in the table's language, also those already on screen. */
export function setTranslations(translations: Readonly<Record<string, string>>) {
  table.value = translations
}

/**
 * A text in the user's language. The English text is the key; what has no translation shows in English.
 * `{name}` in the text gives way to the parameter of that name, if there is one.
 */
export function t(text: string, params?: Readonly<Record<string, unknown>>): string {
  const translated = (Object.hasOwn(table.value, text) && table.value[text]) || text
  return fillPlaceholders(translated, params)
}

export function fillPlaceholders(text: string, params?: Readonly<Record<string, unknown>>): string {
  if (!params) return text
  return text.replace(/\{\s*([^{}]*?)\s*\}/g, (placeholder, name: string) => {
    const value = Object.hasOwn(params, name) ? params[name] : undefined
    return value === undefined || value === null ? placeholder : String(value as string | number)
  })
}

/** The page's own language, where the server chose one, comes before the device's. */
export function chooseLanguage(pageLanguage: string, deviceLanguage: string): Language {
  const known = (language: string) => languages.find(each => each === language.split('-')[0]!.toLowerCase())
  return known(pageLanguage) ?? known(deviceLanguage) ?? 'en'
}
