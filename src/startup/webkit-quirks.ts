/** Works around WebKit, the engine of Safari and of every browser on an iPhone. Does nothing in other engines. */
export function installWebKitQuirks() {
  if (!navigator.vendor.startsWith('Apple')) return
  // Error events do not bubble, so they are captured.
  document.addEventListener('error', forgetFailedPreload, true)
  document.addEventListener('mousedown', makeFocusable)
}

/**
 * WebKit keeps a failed `modulepreload` in its memory cache, even across reloads, and never requests the chunk again.
 * Fetching the same URL evicts that entry, whether or not the fetch succeeds.
 */
function forgetFailedPreload({ target }: Event) {
  if (target instanceof HTMLLinkElement && target.rel === 'modulepreload')
    fetch(target.href, { cache: 'reload' }).catch(() => {})
}

/**
 * On Apple's devices a pressed button takes the focus only if it has a `tabindex`; otherwise its nearest focusable
 * ancestor does. Menus and dialogs rely on the focus to know their opener. `focus()` would show the keyboard's ring.
 */
function makeFocusable({ target }: MouseEvent) {
  const button = target instanceof Element ? target.closest('button') : null
  if (button && !button.hasAttribute('tabindex')) button.tabIndex = 0
}
