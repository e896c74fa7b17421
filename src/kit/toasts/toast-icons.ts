import alert from '@tabler/icons/outline/alert-triangle.svg?raw'
import cancel from '@tabler/icons/outline/calendar-x.svg?raw'
import confirm from '@tabler/icons/outline/check.svg?raw'
import desk from '@tabler/icons/outline/desk.svg?raw'
import favorite from '@tabler/icons/outline/star.svg?raw'

/** The colour of a sign's disc says what kind of news it is. */
export const toastIcons = {
  confirm: { svg: confirm, news: 'done' },
  cancel: { svg: cancel, news: 'done' },
  alert: { svg: alert, news: 'wrong' },
  desk: { svg: desk, news: 'info' },
  favorite: { svg: favorite, news: 'info' },
} as const

export interface ToastIcon {
  name: keyof typeof toastIcons
  /** A favourite that is "on" has its star filled. */
  state?: 'on'
}
