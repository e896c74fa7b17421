import type { BrowserEvents, InAppBrowser } from '../../base/phone'

const style = `
  position: fixed; inset: 0; z-index: 3000; display: grid; grid-template-rows: auto 1fr;
  background: var(--ink); color: var(--white); font: var(--f-body)`

/** Simulates the in-app browser with a full-screen iframe and a close button. */
export function openFakeBrowser(url: string, options: string, handlers: BrowserEvents): InAppBrowser {
  const option = (name: string) => new RegExp(`(?:^|,)${name}=([^,]*)`).exec(options)?.[1] ?? ''
  const browser = document.createElement('section')
  browser.style.cssText = style
  browser.hidden = option('hidden') === 'yes'
  if (browser.hidden) browser.style.display = 'none'
  browser.setAttribute('aria-label', 'In-app browser')
  const closeButton = document.createElement('button')
  closeButton.textContent = option('closebuttoncaption')
  closeButton.style.cssText = 'justify-self: start; min-height: 44px; padding: 0 16px; font: var(--f-press)'
  const frame = document.createElement('iframe')
  frame.style.cssText = 'width: 100%; height: 100%; border: 0; background: var(--white)'
  frame.title = 'In-app browser'
  browser.append(closeButton, frame)
  // Appended outside the body, where a dialog that opens later would make it inert.
  document.documentElement.append(browser)

  let page = ''
  const started = (url: string) => {
    if (url === page) return
    page = url
    handlers.loadStart?.(url)
  }
  /** The demo building's pages post their URL, since a cross-origin frame's location cannot be read. */
  const listener = ({ source, data }: MessageEvent<{ auraloPage?: string } | null>) => {
    if (source === frame.contentWindow && data?.auraloPage) started(data.auraloPage)
  }
  window.addEventListener('message', listener)
  frame.addEventListener('load', () => handlers.loadStop?.(page))

  const go = (url: string) => {
    page = ''
    frame.src = url
    // As on a real phone, `loadStart` fires before the page has loaded.
    setTimeout(() => started(url))
  }
  const close = () => {
    window.removeEventListener('message', listener)
    browser.remove()
    handlers.exit?.()
  }
  closeButton.addEventListener('click', close)
  go(url)
  return {
    show: () => {
      browser.hidden = false
      browser.style.display = 'grid'
    },
    close,
    go,
    setGlobals: values => frame.contentWindow?.postMessage({ auraloGlobals: values }, '*'),
  }
}
