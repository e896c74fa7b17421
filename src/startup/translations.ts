import { fallback, nullish, pipe, record, string, transform } from 'valibot'
import { watch } from 'vue'
import { parseReply, withoutNulls } from '../base/parse-reply'
import { request } from '../base/http'
import { createRequestGuard } from '../base/request-guard'
import type { Phone } from '../base/phone'
import { Poller } from '../base/poller'
import { MINUTE } from '../base/time/time-zone'
import { chooseLanguage, setTranslations } from '../base/translator'
import { useApp } from '../data/app/app-store'

/** An entry that is not a text is dropped, so that its key stays in English. */
const translationTable = pipe(record(string(), fallback(nullish(string(), null), null)), transform(withoutNulls))

/** Loads the translations from the server once its URL is known, and again whenever the server changes. */
export function followTranslations(phone: Phone) {
  const page = document.documentElement
  const language = chooseLanguage(phone.isMobileApp ? '' : page.lang, navigator.language)
  page.lang = language
  const beginRequest = createRequestGuard()
  /** Retries every minute until the translations have loaded. Meanwhile the app shows English. */
  const poller = new Poller(
    async () => {
      const isNewest = beginRequest()
      const path = `/static/occupant/i18n/non-cached/locale-${language}.json`
      const table = parseReply(translationTable, await request('host', 'GET', path))
      if (!isNewest()) return
      setTranslations(table)
      poller.stop()
    },
    () => MINUTE,
  )
  const load = () => poller.restart().catch(() => {})

  if (!phone.isMobileApp) return void load()
  void phone.ready.then(() => {
    watch(
      () => useApp().serverURL,
      address => void (address && load()),
      { immediate: true },
    )
  })
}
