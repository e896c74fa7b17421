import type { Id } from '../../base/records/common'

/** URL template for floor plan tiles; the map fills in zoom, column and row. Empty if building or floor is unknown. */
export function toTilesPath(buildingShortname?: string, floorName?: string, spaceId?: Id | null): string {
  if (!buildingShortname || !floorName) return ''
  const floor = [floorName, ...(spaceId ? [spaceId] : [])].map(encodeURIComponent).join('/')
  return `/manage/building/${encodeURIComponent(buildingShortname)}/img/${floor}/inverted/{z}_{x}_{y}.png`
}
