/*
 * Builds icon components that draw a bundled SVG string inside `IconDisc`. Each export comes from
 * one call of the same factory, which fixes the class name, the markup and an optional tone, so
 * only `disabled` varies from one render to the next.
 */
import bulb from '@tabler/icons/outline/bulb.svg?raw'
import calendar from '@tabler/icons/outline/calendar-month.svg?raw'
import desk from '@tabler/icons/outline/desk.svg?raw'
import star from '@tabler/icons/outline/star.svg?raw'
import temperature from '@tabler/icons/outline/temperature.svg?raw'
import tool from '@tabler/icons/outline/tool.svg?raw'
import close from '@tabler/icons/outline/x.svg?raw'
import { h, type FunctionalComponent } from 'vue'
import chairAtDesk from './chair-at-desk.svg?raw'
import IconDisc from './icon-disc.vue'

type ActionIcon = FunctionalComponent<{ disabled?: boolean }>

// The annotation lets the bundler drop unused icons.
/* @__NO_SIDE_EFFECTS__ */
function actionIcon(name: string, svg: string, tone?: 'star'): ActionIcon {
  // With `disabled` set, `icon-cancel` gets the classes `icon-cancel icon-cancel--disabled`.
  // Otherwise the object form leaves the second one out.
  const icon: ActionIcon = ({ disabled }) =>
    h(IconDisc, { class: [name, { [`${name}--disabled`]: disabled }], svg, tone, disabled })
  // Vue casts only declared props. With `Boolean`, a bare `disabled` attribute arrives as `true`
  // rather than an empty string, and an absent one as `false`.
  icon.props = { disabled: Boolean }
  return icon
}

/** Icons for the actions that are available at a place. */
export const IconTemperature = actionIcon('icon-temperature', temperature)
export const IconLighting = actionIcon('icon-lighting', bulb)
export const IconDeskFront = actionIcon('icon-desk-front', desk)
export const IconDeskSide = actionIcon('icon-desk-side', chairAtDesk)
export const IconCalendar = actionIcon('icon-calendar', calendar)
export const IconWorkRequest = actionIcon('icon-work-request', tool)
export const IconYellowStar = actionIcon('icon-yellow-star', star, 'star')
export const IconCancel = actionIcon('icon-cancel', close)
