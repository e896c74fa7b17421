import type { Phone } from '../base/phone'
import { breakpoints } from '../kit/breakpoints'

declare global {
  /** The phone asks the page whether it may turn. */
  var shouldRotateToOrientation: ((degrees: number) => boolean) | undefined
}

/** Phones stay upright, larger devices turn freely. */
export function lockOrientation(phone: Phone) {
  globalThis.shouldRotateToOrientation = () => true
  const small = window.matchMedia(`(max-width: ${breakpoints.small - 1}px)`)
  if (small.matches) phone.lockOrientation('portrait')
  small.addEventListener('change', () => phone.lockOrientation(small.matches ? 'portrait' : null))
}

/** From version 12 on iOS leaves the page scrolled away when its keyboard closes. */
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
