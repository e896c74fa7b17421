import type { Id } from '../../base/records/common'

/** `encodeURIComponent` throws on half a surrogate pair, as in a name that was cut inside an emoji. */
export const encode = (text: Id) => encodeURIComponent(String(text).replace(/\p{Surrogate}/gu, '\ufffd'))

/** URL template for floor plan tiles; the map fills in zoom, column and row. Empty if building or floor is unknown. */
export function toTilesPath(buildingShortname?: string, floorName?: string, spaceId?: Id | null): string {
  if (!buildingShortname || !floorName) return ''
  const floor = [floorName, ...(spaceId ? [spaceId] : [])].map(encode).join('/')
  return `/manage/building/${encode(buildingShortname)}/img/${floor}/inverted/{z}_{x}_{y}.png`
}
