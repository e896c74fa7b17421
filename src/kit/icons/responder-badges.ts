/*
 * Makes badge components that load their picture by URL instead of bundling its markup. The name
 * is translated inside the render function, so it is looked up again on each render. The
 * `tabindex` makes the image reachable by keyboard.
 */
import { h, type FunctionalComponent } from 'vue'
import { staticUrl } from '../../base/settings'
import { t } from '../../base/translator'
import { texts } from './texts'

const badge =
  (file: string, name: string): FunctionalComponent =>
  () =>
    h('img', {
      src: staticUrl(`img/coworkers/${file}.svg`),
      alt: `${name} Badge`,
      'aria-label': t(name),
      title: t(name),
      width: 24,
      height: 24,
      tabindex: 0,
    })

/** Badges for coworkers who help in an emergency. */
export const FirstAidAssistantBadge = badge('first-aid-assistant-badge', texts.firstAidAssistantBadgeHoverText)
export const EhsResponderBadge = badge('ehs-responder-badge', texts.ehsResponderBadgeHoverText)
