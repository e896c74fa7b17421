import { shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../base/request-guard'

interface Options {
  /** Keeps style sheets. Only for markup inside its own iframe, where they cannot restyle the app. */
  allowStyles?: boolean
}

/** Removes scripts, forms and style sheets from markup. Falls back to plain text if the sanitizer fails to load. */
export async function cleanMarkup(markup: string, { allowStyles = false }: Options = {}): Promise<string> {
  try {
    const { default: purify } = await import('dompurify')
    return purify.sanitize(markup, {
      USE_PROFILES: { html: true, svg: true },
      FORBID_TAGS: allowStyles ? ['form'] : ['form', 'style'],
      ADD_FORBID_CONTENTS: ['form'],
      // The parser would otherwise move a leading style sheet into the head, which is dropped.
      FORCE_BODY: true,
      // Links may open other apps; `outsideAddress` blocks the unsafe schemes.
      ALLOW_UNKNOWN_PROTOCOLS: true,
    })
  } catch {
    const words = document.createElement('p')
    const { body } = new DOMParser().parseFromString(markup, 'text/html')
    for (const code of body.querySelectorAll('script, style')) code.remove()
    words.textContent = body.textContent
    return words.outerHTML
  }
}

/** Returns a ref with the sanitized markup. It is undefined until the first result is ready. */
export function useCleanMarkup(markup: () => string, options?: Options) {
  const clean = shallowRef<string>()
  const beginRequest = createRequestGuard()
  watch(
    markup,
    async text => {
      const isNewest = beginRequest()
      // Text without tags is safe as it is, and must show even when the sanitizer's chunk cannot be loaded.
      const sanitized = text.includes('<') ? await cleanMarkup(text, options) : text
      if (isNewest()) clean.value = sanitized
    },
    { immediate: true },
  )
  return clean
}
