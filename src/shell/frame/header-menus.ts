import { defineAsyncComponent, h, type AsyncComponentLoader, type Component } from 'vue'

/** Keeps the place of a header button, so that the header does not shift when the button appears. */
const ButtonSpace = () => h('span', { style: 'flex: none; width: var(--press-min)' })

const lazyButton = <T extends Component>(loader: AsyncComponentLoader<T>) =>
  defineAsyncComponent({ loader, loadingComponent: ButtonSpace, delay: 0 })

/** The header's menus come with the overlays chunk, right after the first screen. */
export const UserMenu = lazyButton(() => import('../menus/user-menu.vue'))
export const UserNotification = lazyButton(() => import('../notifications/user-notification.vue'))
