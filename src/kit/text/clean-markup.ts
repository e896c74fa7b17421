import { shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../base/request-guard'

const loadCleaner = () => import('dompurify')
// Whoever reads this file is about to need it.
loadCleaner().catch(() => {})

/**
 * Markup without whatever could run, change the page around it or ask for a password. While the cleaner cannot be
 * loaded, the words alone.
 */
export async function cleanMarkup(markup: string): Promise<string> {
  try {
    const { default: purify } = await loadCleaner()
    return purify.sanitize(markup, {
      USE_PROFILES: { html: true, svg: true },
      FORBID_TAGS: ['style', 'form'],
      // Links may lead to other apps; `outsideAddress` knows which may not be followed.
      ALLOW_UNKNOWN_PROTOCOLS: true,
    })
  } catch {
    const words = document.createElement('p')
    words.textContent = new DOMParser().parseFromString(markup, 'text/html').body.textContent
    return words.outerHTML
  }
}

/** Follows markup that changes; nothing until the first is clean. */
export function useCleanMarkup(markup: () => string) {
  const clean = shallowRef<string>()
  const newMarkup = createRequestGuard()
  watch(
    markup,
    async text => {
      const isNewest = newMarkup()
      const answer = await cleanMarkup(text)
      if (isNewest()) clean.value = answer
    },
    { immediate: true },
  )
  return clean
}
