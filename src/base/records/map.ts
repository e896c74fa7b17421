import type { Id, XY } from './common'

export interface AmenityReply {
  id: Id
  visname: string
  ctlname?: string
  coords: XY
  kind: { code: string; name: string }
  radius?: number
  image?: { url: string }
  /** Markup. */
  description?: string
  hours?: string
  links?: { id: Id; url: string; title: string }[]
  customContentUrl?: string | null
  customContentPreviewUrl?: string | null
}

/** Walking, elevator or stairs. Unknown values are treated as stairs. */
export type EdgeType = 'WaylineKind' | 'ElevatorWaylineKind' | 'StairsWaylineKind'

export interface Waypoint extends XY {
  prevEdgeType: EdgeType | null
  nextEdgeType: EdgeType | null
  /** The same spot on the campus map. */
  campus?: XY
}

/** A route between two points. Buildings and floors are in travel order. */
export interface Route {
  /** Metres. */
  totalDistance: number
  /** Seconds. */
  totalTravelTime: number
  buildings: {
    obfuscatedId: Id
    floors: { floorName: string; obfuscatedId: Id; waypoints: Waypoint[] }[]
  }[]
}

export interface Neighborhood {
  id: Id
  name: string
  /** A CSS colour, perhaps without its "#"; "" and "0" mean none. */
  color: string
  centroid: XY
  items: (
    | { type: 'room'; /** "x1,y1,x2,y2,…" */ polygon: string; shape: 'rect' | 'poly' }
    | { type: 'desk'; x: number; y: number; imagemap: string | null }
  )[]
}
