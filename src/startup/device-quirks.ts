import type { Phone } from '../base/phone'
import { breakpoints } from '../kit/breakpoints'

declare global {
  /** Called by the native shell to check whether the page may rotate. */
  var shouldRotateToOrientation: ((degrees: number) => boolean) | undefined
}

/** Locks small screens to portrait; larger devices can rotate. */
export function lockOrientation(phone: Phone) {
  globalThis.shouldRotateToOrientation = () => true
  const small = window.matchMedia(`(max-width: ${breakpoints.small - 1}px)`)
  if (small.matches) phone.lockOrientation('portrait')
  small.addEventListener('change', () => phone.lockOrientation(small.matches ? 'portrait' : null))
}

/** Works around iOS 12 and later, which does not restore the scroll position when the keyboard closes. */
export function keepScrollOnInputBlur({ device }: Phone) {
  if (device.platform !== 'iOS' || Number.parseInt(device.version) < 12) return
  let top = 0
  document.addEventListener('focusin', event => {
    top = (event.target as Element).getBoundingClientRect().top
  })
  document.addEventListener('focusout', event => {
    if (/^(TEXTAREA|INPUT|SELECT)$/.test((event.target as Element).tagName)) window.scrollTo(0, top)
  })
}
