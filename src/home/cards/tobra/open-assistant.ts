import { usePhone } from '../../../base/phone'
import { settings } from '../../../base/settings'
import { openInApp } from '../../../kit/links/open-in-app'
import { openOutside } from '../../../kit/links/open-outside'

/** Opens the assistant's page with a question. On a phone the page opens in Microsoft Edge, or else Edge's store page. */
export async function openAssistant(queryKey: string, question: string) {
  const query = `${encodeURIComponent(queryKey)}=${encodeURIComponent(question)}`
  const link = `${settings.assistantUrl.replace(/\/$/, '')}/?${query}`
  const phone = usePhone()
  if (!phone.isMobileApp) return openOutside(link)
  const uri = phone.device.platform === 'Android' ? `microsoft-edge:${link}` : `microsoft-edge-${link}`
  await openInApp(uri, {
    fallback: uri,
    androidId: 'com.microsoft.emmx',
    androidStore: settings.edgeAndroidUrl,
    iosStore: settings.edgeIosUrl,
  })
}
