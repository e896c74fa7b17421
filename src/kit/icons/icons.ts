/*
 * Turns bundled outline SVG strings into functional components that render `TablerIcon`. Each
 * export comes from one call of the same factory, whose render function keeps the class name and
 * the markup in its closure. The components declare no props, so of what a parent sets, Vue passes
 * on only the class, the style and event listeners.
 */
import arrow from '@tabler/icons/outline/arrow-left.svg?raw'
import swap from '@tabler/icons/outline/arrows-up-down.svg?raw'
import pie from '@tabler/icons/outline/chart-pie.svg?raw'
import desknav from '@tabler/icons/outline/desk.svg?raw'
import directions from '@tabler/icons/outline/directions.svg?raw'
import hex from '@tabler/icons/outline/hexagon.svg?raw'
import hexGrid from '@tabler/icons/outline/hexagons.svg?raw'
import info from '@tabler/icons/outline/info-circle.svg?raw'
import grid from '@tabler/icons/outline/layout-grid.svg?raw'
import qrCode from '@tabler/icons/outline/qrcode.svg?raw'
import maze from '@tabler/icons/outline/route-square.svg?raw'
import search from '@tabler/icons/outline/search.svg?raw'
import layers from '@tabler/icons/outline/stack-2.svg?raw'
import target from '@tabler/icons/outline/target.svg?raw'
import network from '@tabler/icons/outline/topology-star.svg?raw'
import trash from '@tabler/icons/outline/trash.svg?raw'
import triangle from '@tabler/icons/outline/triangle.svg?raw'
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
/**
 * `IconCancel` in `action-icons.ts` draws the same picture inside a disc.
 */
export const IconClose = icon('icon-close', close)
export const IconDirections = icon('icon-directions', directions)
export const IconInfo = icon('icon-info', info)
export const IconQrScan = icon('icon-qr-scan', qrCode)
export const IconSearch = icon('icon-search', search)
/**
 * The arrows point up and down, which suits two values placed one above the other.
 */
export const IconSwap = icon('icon-swap', swap)
export const IconTrash = icon('icon-trash', trash)

/** General-purpose pictures without a fixed meaning. */
export const IconDesknav = icon('icon-desknav', desknav)
export const IconGrid = icon('icon-grid', grid)
export const IconHex = icon('icon-hex', hex)
export const IconHexGrid = icon('icon-hex-grid', hexGrid)
/**
 * The same picture as `floor` in `utility-icons.ts`.
 */
export const IconLayers = icon('icon-layers', layers)
/**
 * Drawn from `route-square`, so searching the icon set for the export's name does not lead to it.
 */
export const IconMaze = icon('icon-maze', maze)
export const IconNetwork = icon('icon-network', network)
export const IconPie = icon('icon-pie', pie)
export const IconTarget = icon('icon-target', target)
export const IconTriangle = icon('icon-triangle', triangle)
