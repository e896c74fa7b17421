import { watch } from 'vue'
import { anyRecord, parseReply } from '../base/parse-reply'
import { request } from '../base/http'
import { createRequestGuard } from '../base/request-guard'
import type { Phone } from '../base/phone'
import { Poller } from '../base/poller'
import { MINUTE } from '../base/time/time-zone'
import { chooseLanguage, setTranslations } from '../base/translator'
import { useApp } from '../data/app/app-store'

/** The server keeps the texts: they are read once it is known, and again whenever another one takes its place. */
export function followTranslations(phone: Phone) {
  const page = document.documentElement
  const language = chooseLanguage(phone.isMobileApp ? '' : page.lang, navigator.language)
  page.lang = language
  const beginRequest = createRequestGuard()
  /** Until the texts are there, the app speaks English. */
  const poller = new Poller(
    async () => {
      const isNewest = beginRequest()
      const path = `/static/occupant/i18n/non-cached/locale-${language}.json`
      const table = parseReply<Record<string, string>>(anyRecord, await request('host', 'GET', path))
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
