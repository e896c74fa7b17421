import '../styles/fonts.css'
import '../styles/tokens.css'
import '../styles/base.css'
import { createPinia } from 'pinia'
import { createApp } from 'vue'
import { installPhone, type Phone } from '../../base/phone'
import { servicesKey, type ServiceRegistry } from '../../base/services'
import { setTranslations } from '../../base/translator'
import { drawForcedStates } from './forced-states'
import GalleryPage from './gallery-page.vue'

/** `?language=de` shows the kit's own texts in another language, `?part=forms` one folder alone. */
const { language = 'en', part } = Object.fromEntries(new URLSearchParams(location.search))
document.documentElement.lang = language
const tables = import.meta.glob<Record<string, string>>('../**/texts.*.json', { eager: true, import: 'default' })
const languageTables = Object.entries(tables).filter(([file]) => file.endsWith(`.${language}.json`))
setTranslations(Object.assign({}, ...languageTables.map(([, table]) => table)) as Record<string, string>)

/** A stub router, so that links render but do not navigate, and a fake phone, so that the camera button shows. */
const router = { current: { name: 'app' }, href: () => '#', includes: () => false, go: () => Promise.resolve(false) }
installPhone({ isMobileApp: false, device: { platform: 'Android' } } as Phone)

createApp(GalleryPage, { part })
  .use(createPinia())
  .provide(servicesKey, { router } as unknown as ServiceRegistry)
  .mount('#app')
drawForcedStates()
