import alert from '@tabler/icons/outline/alert-triangle.svg?raw'
import cancel from '@tabler/icons/outline/calendar-x.svg?raw'
import confirm from '@tabler/icons/outline/check.svg?raw'
import desk from '@tabler/icons/outline/desk.svg?raw'
import favorite from '@tabler/icons/outline/star.svg?raw'

/** The toast icons. `kind` selects the colour of the disc behind the icon. */
export const toastIcons = {
  confirm: { svg: confirm, kind: 'done' },
  cancel: { svg: cancel, kind: 'done' },
  alert: { svg: alert, kind: 'wrong' },
  desk: { svg: desk, kind: 'info' },
  favorite: { svg: favorite, kind: 'info' },
} as const

export interface ToastIcon {
  name: keyof typeof toastIcons
  /** "on" fills the star of the favourite icon. */
  state?: 'on'
}
