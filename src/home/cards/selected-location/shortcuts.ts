/*
 * Defines the location shortcuts and the rule that hides those leading to the page already open.
 * `getShortcuts` builds the full list without checking availability; each entry carries the action
 * by which a caller can filter it, and the screen and parameters it leads to. `isExcluded` is
 * separate and compares only screen names.
 */
import directions from '@tabler/icons/outline/directions.svg?raw'
import door from '@tabler/icons/outline/door.svg?raw'
import { h, type Component } from 'vue'
import type { Id } from '../../../base/records/common'
import type { ScreenName } from '../../../base/screens'
import type { CurrentLocation } from '../../../data/current/current-location'
import { IconDeskFront, IconLighting, IconTemperature, IconWorkRequest } from '../../../kit/icons/action-icons'
import IconDisc from '../../../kit/icons/icon-disc.vue'
import { texts } from './texts'

/**
 * Derived from the keys of `getAvailableActions`, so renaming an action there makes the old name
 * in `getShortcuts` a type error.
 */
export type ShortcutAction = keyof ReturnType<ReturnType<typeof CurrentLocation.persisted>['getAvailableActions']>

export interface Shortcut {
  /** The action that must be available at the location for the shortcut to appear. */
  action: ShortcutAction
  /** The label. Its untranslated English text is also sent to analytics. */
  text: string
  icon: Component
  screen: ScreenName
  params?: Record<string, unknown>
}

/**
 * A function that returns a vnode is a component in Vue, so the icon is created anew at each
 * render.
 */
const IconRooms = () => h(IconDisc, { svg: door })
const IconDirections = () => h(IconDisc, { svg: directions, tone: 'way' })

/** All shortcuts in display order. `room` is the room at the user's location. */
export function getShortcuts(room?: { id: Id; floorId: Id }): Shortcut[] {
  const booking = { icon: IconRooms, screen: 'app.rooms.book' } as const
  // Spreading an undefined `room` adds nothing, so the parameters are then only `{ filter: 'rooms'
  // }`. With a room, its id is passed on as `itemId`.
  const params = { filter: 'rooms', ...(room && { itemId: room.id, floorId: room.floorId }) }
  return [
    { action: 'book-room', text: texts.bookRoom, ...booking, params },
    { action: 'see-room-bookings', text: texts.seeBookings, ...booking, params: { ...params, reservations: true } },
    { action: 'see-room', text: texts.seeOnMap, icon: IconRooms, screen: 'app.location' },
    {
      action: 'see-desks',
      text: texts.seeDesks,
      icon: IconDeskFront,
      screen: 'app.location',
      params: { filter: 'desks', q: true },
    },
    { action: 'temperature', text: texts.temperature, icon: IconTemperature, screen: 'app.temperature' },
    { action: 'lighting', text: texts.lighting, icon: IconLighting, screen: 'app.lighting' },
    { action: 'work-request', text: texts.workRequest, icon: IconWorkRequest, screen: 'app.workRequest' },
    { action: 'directions', text: texts.directions, icon: IconDirections, screen: 'app.location.directions' },
  ]
}

export interface Exclusions {
  excludeCurrentPage?: boolean
  /** Leaves out the current page and the pages below it. */
  excludeChildPages?: boolean
}

/**
 * `excludeChildPages` decides alone when it is set. Child pages are found by name:
 * 'app.location.directions' contains 'app.location'. The match covers the current page too, as a
 * name contains itself.
 */
export const isExcluded = (screen: ScreenName, currentPage: string, exclusions: Exclusions) =>
  exclusions.excludeChildPages
    ? screen.includes(currentPage)
    : !!exclusions.excludeCurrentPage && screen === currentPage
