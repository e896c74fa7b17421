import { computed, inject, provide, ref, shallowRef, watch, type InjectionKey, type Ref } from 'vue'
import { useEvent } from '../../base/events'
import type { XY } from '../../base/records/common'
import { Desk } from '../../data/availability/desk'
import { Room } from '../../data/availability/room'
import type { Floor } from '../../data/buildings/location-data'
import { useDesks } from '../../data/desks-and-rooms/desks-store'
import { breakpoints } from '../../kit/breakpoints'
import { useMediaQuery } from '../../kit/use-media-query'
import { placeAt, type Place } from './place-at'

interface OpenPlace extends Place {
  /** Whether the location pin stands on the place, because the user has moved or is moving there. */
  hasPin: boolean
}

function createSelection(floor: Readonly<Ref<Floor>>) {
  const place = shallowRef<OpenPlace>()
  const bookerName = ref<string>()
  const isSmallScreen = useMediaQuery(`(max-width: ${breakpoints.small}px), (max-height: 500px)`)

  const desk = computed(() => Desk.find(floor.value.id, place.value?.deskId ?? ''))
  const room = computed(() => Room.find(floor.value.id, place.value?.zones.room?.zoneID ?? ''))
  const shownIn = computed(() => {
    if (!place.value) return undefined
    return isSmallScreen.value && (desk.value ?? room.value) ? 'drawer' : 'popup'
  })

  function replace(next?: OpenPlace) {
    place.value = next
    bookerName.value = undefined
  }
  const close = () => replace()
  const findPlace = (at: XY) => placeAt(at, floor.value, useDesks().desksOnFloor(floor.value.id))

  /** Replaces the open place. If there is nothing at the point, nothing changes. */
  function open(at: XY, { hasPin = false } = {}) {
    const found = findPlace(at)
    if (found.deskId ?? found.amenity ?? Object.keys(found.zones).length) replace({ ...found, hasPin })
  }

  watch(() => floor.value.id, close, { flush: 'sync' })
  useEvent('locationPopup.close', close)

  return {
    /** The place whose popup or drawer is open. It is a new object each time, even if the same place is reopened. */
    place: computed(() => place.value),
    /** The live records of the open place. A desk inside a room has both. */
    desk,
    room,
    shownIn,
    /** The popup sets this to the open desk's booker, whose initials then show on the location pin. */
    bookerName,
    /** True while a location change that began on the map is in flight. */
    locationChangeViaMapPending: ref(false),
    findPlace,
    open,
    close,
  }
}

export type Selection = ReturnType<typeof createSelection>
const selectionKey: InjectionKey<Selection> = Symbol('selection')

/** Holds the place whose popup or drawer is open. Descendants get it from `useSelection`. */
export function provideSelection(floor: Readonly<Ref<Floor>>): Selection {
  const selection = createSelection(floor)
  provide(selectionKey, selection)
  return selection
}

export const useSelection = () => inject(selectionKey)!
