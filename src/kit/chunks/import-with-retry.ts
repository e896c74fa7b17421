import type { Component } from 'vue'

export type ComponentLoader = () => Promise<{ default: Component }>

const RETRY_DELAY = 1000

/** Vite requests a chunk's style sheets only once, so the failed ones are kept for the next attempt. */
const failedStyles = new Set<HTMLLinkElement>()
function noteFailedStyle({ target }: Event) {
  if (target instanceof HTMLLinkElement && target.rel === 'stylesheet') failedStyles.add(target)
}
// Error events do not bubble, so they are captured.
document.addEventListener('error', noteFailedStyle, true)

function reloadStyle(failed: HTMLLinkElement) {
  failedStyles.delete(failed)
  const link = failed.cloneNode() as HTMLLinkElement
  return new Promise((onload, onerror) => failed.replaceWith(Object.assign(link, { onload, onerror })))
}

/**
 * Older versions of Chromium never request a failed module again. The error names the URL, which a query turns into a new
 * one.
 */
async function importUnderNewUrl(error: unknown) {
  const url = /dynamically imported module: (\S+\.js)$/.exec(String(error))?.[1]
  if (!url) throw error
  const chunk = (await import(/* @vite-ignore */ `${url}?retry=${Date.now()}`)) as { default?: Component }
  // A chunk that holds several components has no default export.
  if (!chunk.default) throw error
  return { default: chunk.default }
}

/** Loads a lazy component, with a second attempt after a failure. Can be called again after it has rejected. */
export async function importWithRetry(load: ComponentLoader): Promise<Component> {
  async function attempt() {
    await Promise.all([...failedStyles].map(reloadStyle))
    return (await load().catch(importUnderNewUrl)).default
  }
  return attempt().catch(async () => {
    await new Promise(resolve => setTimeout(resolve, RETRY_DELAY))
    return attempt()
  })
}
