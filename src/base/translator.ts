import { shallowRef } from 'vue'
import { languages, type Language } from './languages'

const table = shallowRef<Readonly<Record<string, string>>>({})

/** Switches the translation table. Texts already on screen update reactively. */
export function setTranslations(translations: Readonly<Record<string, string>>) {
  table.value = translations
}

/**
 * Translates a text into the user's language. The English text is both the key and the fallback. A `{name}` or
 * `{{name}}` placeholder is replaced by the parameter of that name, if given.
 */
export function t(text: string, params?: Readonly<Record<string, unknown>>): string {
  const translated = (Object.hasOwn(table.value, text) && table.value[text]) || text
  return fillPlaceholders(translated, params)
}

export function fillPlaceholders(text: string, params?: Readonly<Record<string, unknown>>): string {
  if (!params) return text
  return text.replace(/\{\{?\s*([^{}]*?)\s*\}\}?/g, (placeholder, name: string) => {
    const value = Object.hasOwn(params, name) ? params[name] : undefined
    return value === undefined || value === null ? placeholder : String(value as string | number)
  })
}

/** The page's language, if the server set one, takes precedence over the device's. */
export function chooseLanguage(pageLanguage: string, deviceLanguage: string): Language {
  const known = (language: string) => languages.find(each => each === language.split('-')[0]!.toLowerCase())
  return known(pageLanguage) ?? known(deviceLanguage) ?? 'en'
}
