import type { Id } from '../../base/records/common'

/** The floor plan in pieces; the map fills in zoom, column and row. Empty while the place is not known. */
export function toTilesPath(buildingShortname?: string, floorName?: string, spaceId?: Id | null): string {
  if (!buildingShortname || !floorName) return ''
  const floor = [floorName, ...(spaceId ? [spaceId] : [])].map(encodeURIComponent).join('/')
  return `/manage/building/${encodeURIComponent(buildingShortname)}/img/${floor}/inverted/{z}_{x}_{y}.png`
}
