import arrow from '@tabler/icons/outline/arrow-left.svg?raw'
import swap from '@tabler/icons/outline/arrows-up-down.svg?raw'
import directions from '@tabler/icons/outline/directions.svg?raw'
import info from '@tabler/icons/outline/info-circle.svg?raw'
import qrCode from '@tabler/icons/outline/qrcode.svg?raw'
import search from '@tabler/icons/outline/search.svg?raw'
import trash from '@tabler/icons/outline/trash.svg?raw'
import close from '@tabler/icons/outline/x.svg?raw'
import { h, type FunctionalComponent } from 'vue'
import TablerIcon from '../tabler-icon.vue'

// The annotation lets the bundler drop unused icons.
/* @__NO_SIDE_EFFECTS__ */
const icon =
  (name: string, svg: string): FunctionalComponent =>
  () =>
    h(TablerIcon, { class: name, svg })

/** Icons with one meaning throughout the app, in the colour of the text around them. */
export const IconArrow = icon('icon-arrow', arrow)
export const IconClose = icon('icon-close', close)
export const IconDirections = icon('icon-directions', directions)
export const IconInfo = icon('icon-info', info)
export const IconQrScan = icon('icon-qr-scan', qrCode)
export const IconSearch = icon('icon-search', search)
export const IconSwap = icon('icon-swap', swap)
export const IconTrash = icon('icon-trash', trash)
