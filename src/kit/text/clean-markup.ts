import { shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../base/request-guard'

const loadSanitizer = () => import('dompurify')
// Preloads the sanitizer, because any importer of this module is about to need it.
loadSanitizer().catch(() => {})

/**
 * Sanitizes markup by removing scripts, style sheets and forms. Falls back to plain text if the sanitizer fails to
 * load.
 */
export async function cleanMarkup(markup: string): Promise<string> {
  try {
    const { default: purify } = await loadSanitizer()
    return purify.sanitize(markup, {
      USE_PROFILES: { html: true, svg: true },
      FORBID_TAGS: ['style', 'form'],
      // Links may open other apps; `outsideAddress` blocks the unsafe schemes.
      ALLOW_UNKNOWN_PROTOCOLS: true,
    })
  } catch {
    const words = document.createElement('p')
    words.textContent = new DOMParser().parseFromString(markup, 'text/html').body.textContent
    return words.outerHTML
  }
}

/** Returns a ref with the sanitized markup. It is undefined until the first result is ready. */
export function useCleanMarkup(markup: () => string) {
  const clean = shallowRef<string>()
  const beginRequest = createRequestGuard()
  watch(
    markup,
    async text => {
      const isNewest = beginRequest()
      const sanitized = await cleanMarkup(text)
      if (isNewest()) clean.value = sanitized
    },
    { immediate: true },
  )
  return clean
}
