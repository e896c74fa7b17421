/*
 * Turns the site records into the demo's buildings, floors, zones and amenities when the module
 * loads. toLocation calls toFloor for each floor of a site, which lays out air and light zones as
 * a grid and takes the rooms and service areas from planFloor. The zones are then indexed by id,
 * together with their mode, floor and building. Ids combine a floor key with a running number, so
 * the order of rows, rooms and amenities decides them. Shapes are in floor pixels, and zonesAt
 * leads from a point back to zone ids.
 */
import type { Id, Polygon, XY } from '../../src/base/records/common'
import type { Floor, LocationBuilding, Zone, ZoneMode } from '../../src/base/records/places'
import { amenityKinds } from './amenity-kinds'
import { pixelToLatLng, sites, type Site } from './buildings'
import { floorHeight, MARGIN, planFloor, type Box } from './floor-plan'

const ROOM_NAMES = [
  'Oak',
  'Elm',
  'Ash',
  'Fir',
  'Yew',
  'Box',
  'Bay',
  'Fig',
  'Nut',
  'Ivy',
  'Fern',
  'Moss',
  'Reed',
  'Rush',
]
const OPEN_ROOM_NAMES = ['Kitchen', 'Library']
const AIR_ROWS = [
  { name: 'North', top: 0, end: 900 },
  { name: 'Middle', top: 900, end: 1500 },
  { name: 'South', top: 1500, end: 2400 },
]
/**
 * The garden rows follow the others, so a second wing adds higher zone numbers without changing
 * those of the first.
 */
const TWO_WING_AIR_ROWS = [
  ...AIR_ROWS,
  { name: 'Garden North', top: 2400, end: 3220 },
  { name: 'Garden Middle', top: 3220, end: 3820 },
  { name: 'Garden South', top: 3820, end: 4720 },
]
/**
 * The light rows meet at 1200, inside the middle air row (900 to 1500), so an air zone can overlap
 * two light zones.
 */
const LIGHT_ROWS = [
  { name: 'North', top: 0, end: 1200 },
  { name: 'South', top: 1200, end: 2400 },
]
/** The amenities on every floor, in addition to lifts, stairs and restrooms. */
const AMENITIES = [
  { kind: 'coffee-station', x: 1400, y: 1440 },
  { kind: 'printer', x: 955, y: 960 },
  { kind: 'water-bottle-station', x: 955, y: 1080 },
  { kind: 'first-aid', x: 955, y: 1320 },
  { kind: 'defibrillator', x: 955, y: 1440 },
  { kind: 'lockers', x: 1722, y: 1020 },
  { kind: '', x: 1960, y: 1320 },
  { kind: 'aquarium', x: 1960, y: 1440 },
]

/**
 * Repeats the first point at the end, because a polygon ring has to be closed.
 */
const polygon = (...points: number[][]): Polygon => ({ type: 'Polygon', coordinates: [[...points, points[0]!]] })
const area = ([x, y, w, h]: Box): Polygon => polygon([x, y], [x + w, y], [x + w, y + h], [x, y + h])

/** Zones that fill a floor from wall to wall, numbered row by row. */
function tile(prefix: string, floorName: string, width: number, rows: typeof AIR_ROWS): Zone[] {
  // The width must be a multiple of the column: the quotient is both the column count (4000 gives
  // 4, 2280 gives 2) and the step between rows in the ids.
  const column = width === 4000 ? 1000 : 1140
  // Pulls in the edges at the outer walls by the margin. Inner edges stay as they are, so
  // neighbouring zones touch without a gap.
  const inside = (from: number, to: number, size: number) =>
    [Math.max(from, MARGIN), Math.min(to, size - MARGIN)] as const
  // With four columns, the first zone of the second row gets 1 * 4 + 0 + 1 = 5.
  return rows.flatMap(({ name, top, end }, row) =>
    Array.from({ length: width / column }, (_, i) => {
      const [x1, x2] = inside(i * column, (i + 1) * column, width)
      const [y1, y2] = inside(top, end, rows.at(-1)!.end)
      return {
        zoneID: `${prefix}-${row * (width / column) + i + 1}`,
        zoneName: `${floorName} ${name} ${'ABCD'[i]}`,
        shape: area([x1, y1, x2 - x1, y2 - y1]),
      }
    }),
  )
}

/** Makes the first zone U-shaped, so that its centre is outside it, and adds a zone that fills the notch. */
function notch(zones: Zone[]): Zone[] {
  // The notch spans x 80 to 920 and y 40 to 700, so it contains (590, 470), the centre of the U's
  // bounding box. The new id ends in 7 because two columns and three rows make six zones.
  const [first, ...others] = zones
  const around = polygon([40, 40], [80, 40], [80, 700], [920, 700], [920, 40], [1140, 40], [1140, 900], [40, 900])
  return [
    { ...first!, shape: around },
    ...others,
    { zoneID: 'za-works-1-7', zoneName: '1 North Notch', shape: area([80, 40, 840, 660]) },
  ]
}

/** Cuts a hole into the first zone, and adds a zone that fills the hole. */
function ring(zones: Zone[]): Zone[] {
  const [first, ...others] = zones
  // The hole's ring is used twice: as an inner ring of the first zone and as the outline of the
  // new one. A point inside it therefore belongs to the new zone alone.
  const hole = area([380, 300, 400, 400])
  return [
    { ...first!, shape: { type: 'Polygon', coordinates: [...first!.shape.coordinates, ...hole.coordinates] } },
    ...others,
    { zoneID: 'za-works-2-7', zoneName: '2 North Island', shape: hole },
  ]
}

function airZones(key: string, floorName: string, width: number, wings: number): Zone[] {
  const zones = tile(`za-${key}`, floorName, width, wings === 2 ? TWO_WING_AIR_ROWS : AIR_ROWS)
  if (key === 'works-1') return notch(zones)
  if (key === 'works-2') return ring(zones)
  // The two special floors have returned by now, so their zones carry no feedbackOnly property at
  // all.
  return zones.map(zone => ({ ...zone, feedbackOnly: key.startsWith('pav') }))
}

function roomZones(key: string, floorName: string, width: 4000 | 2280, wings: number): Zone[] {
  // Copies the lists, because names are taken off the front below. Each floor thus starts again
  // with the first name, and needs no more than 14 bookable and 2 other rooms.
  const names = { true: [...ROOM_NAMES], false: [...OPEN_ROOM_NAMES] }
  return planFloor(width, 0, wings).rooms.map(({ box, bookable }, i) => {
    const name = names[`${bookable}`].shift()
    return {
      zoneID: `zr-${key}-${i + 1}`,
      zoneName: `${name} ${floorName}`,
      shape: area(box),
      isBookable: bookable,
      occupancyEnabled: name !== 'Kitchen',
    }
  })
}

function amenities(key: string, width: 4000 | 2280, wings: number, isLowest: boolean): Floor['amenities'] {
  const { service, exits } = planFloor(width, 0, wings)
  // The exits come last, so the lowest floor's extra entries don't shift the numbers of the
  // others. The image URLs use the same numbers as the ids.
  return [
    ...AMENITIES,
    ...service.map(({ kind, box: [x, y, w, h] }) => ({ kind, x: x + w / 2, y: y + h / 2 })),
    ...(isLowest ? exits.map(([x, y]) => ({ kind: 'emergency-exit', x, y })) : []),
  ].map(({ kind, x, y }, i) => ({
    id: `a-${key}-${i + 1}`,
    kind,
    visname: amenityKinds[kind]!.name,
    x,
    y,
    radius: 40,
    imageUrl: `/media/places/a-${key}-${i + 1}.svg`,
  }))
}

function toFloor(site: Site, id: Id, index: number): Floor {
  const { record, width, wings = 1, desks, hasLights, corner, bearing, levelOffset = 0 } = site
  const { name } = record.floors[id]!
  // A site of this width is a map of buildings: it has no zones, but links to each site that has a
  // footprint.
  if (width === 3000)
    return {
      id,
      name,
      mapDimensions: { x: 3000, y: 1200 },
      marker_scaling_factor: 0.5,
      pixelToLatLng: pixelToLatLng(corner, 0.5),
      beaconsAvailable: false,
      desks_available: false,
      locations: {},
      amenities: [],
      buildingLinks: sites.flatMap(({ record: { id: buildingId, shortname }, footprint }) =>
        footprint ? [{ id: `link-${shortname}`, to: { buildingId }, shape: area(footprint) }] : [],
      ),
    }
  // Drops the short name and one more character, three in all for "hq". The rest must be numeric,
  // as it is also added to the level offset.
  const number = id.slice(1 + record.shortname.length)
  const key = `${record.shortname}-${number}`
  return {
    id,
    name,
    ...(record.shortname === 'pav' ? { space_id: 's-1' } : {}),
    mapDimensions: { x: width, y: floorHeight(wings) },
    marker_scaling_factor: 0.1,
    pixelToLatLng: pixelToLatLng(corner, 0.1, bearing),
    indoor_position_level_id: levelOffset + Number(number),
    beaconsAvailable: true,
    desks_available: desks > 0,
    locations: {
      air: airZones(key, name, width, wings),
      ...(hasLights ? { light: tile(`zl-${key}`, name, width, LIGHT_ROWS) } : {}),
      room: roomZones(key, name, width, wings),
    },
    amenities: amenities(key, width, wings, index === 0),
  }
}

/** The latitude and longitude of the middle of the site's ground floor. */
function centerOf(site: Site): number[] {
  // Builds a whole floor just to read its size and its transform. The first key of the floors must
  // be the ground floor.
  const { mapDimensions, pixelToLatLng } = toFloor(site, Object.keys(site.record.floors)[0]!, 0)
  const [byX, byY, corner] = pixelToLatLng!
  // The transform holds the change in degrees per pixel along x and along y, then the corner's
  // position. Half the width and half the height are added to the corner on each axis.
  return corner!.map((degrees, axis) => degrees + (byX![axis]! * mapDimensions.x + byY![axis]! * mapDimensions.y) / 2)
}

function toLocation(site: Site): LocationBuilding {
  const { record, positioning } = site
  return {
    id: record.id,
    shortname: record.shortname,
    fullname: record.fullname,
    isCampus: record.isCampus,
    campusBuildingId: record.campusBuildingId,
    center: centerOf(site).join(','),
    tz: record.tz,
    deskReservationStart: record.deskReservationStart,
    deskReservationEnd: record.deskReservationEnd,
    hasDeskCheckin: record.shortname === 'hq',
    directionsEnabled: true,
    floors: Object.keys(record.floors).map((id, index) => toFloor(site, id, index)),
    spaceConfigs: positioning ? [{ name: 'indoor_position_config', client: positioning }] : [],
  }
}

export const locations: readonly LocationBuilding[] = sites.map(toLocation)

export interface PlacedZone {
  zone: Zone
  mode: ZoneMode
  floor: Floor
  building: LocationBuilding
}

/**
 * The keys of a floor's locations are the modes. The prefixes za, zl and zr keep ids of different
 * modes apart, since a repeated id would replace the earlier entry.
 */
export const zones: ReadonlyMap<Id, PlacedZone> = new Map(
  locations.flatMap(building =>
    building.floors.flatMap(floor =>
      (Object.entries(floor.locations) as [ZoneMode, Zone[]][]).flatMap(([mode, list]) =>
        list.map((zone): [Id, PlacedZone] => [zone.zoneID, { zone, mode, floor, building }]),
      ),
    ),
  ),
)

const holds = ({ coordinates: [outline, ...holes] }: Polygon, at: XY) =>
  encloses(outline!, at) && !holes.some(hole => encloses(hole, at))

/**
 * Counts the edges to the right of the point: an odd number means that it is inside. For (590,
 * 470) in the U shape, the edges at x 920 and 1140 count, so the point is outside.
 */
function encloses(points: Polygon['coordinates'][number], { x, y }: XY): boolean {
  return points.reduce((inside, [x1, y1], i) => {
    const [x2, y2] = points[(i + 1) % points.length]!
    // The first condition skips horizontal edges, which would divide by zero, and the empty edge
    // between the repeated end points. A point on a border shared by two rectangles counts for the
    // right or lower one.
    const crosses = y1! > y !== y2! > y && x < ((x2! - x1!) * (y - y1!)) / (y2! - y1!) + x1!
    return crosses ? !inside : inside
  }, false)
}

/** The ids of the air, light and room zones that contain a point. */
export function zonesAt(floor: Floor, at: XY): Partial<Record<ZoneMode, Id>> {
  const found: Partial<Record<ZoneMode, Id>> = {}
  for (const mode of ['air', 'light', 'room'] as const) {
    // The first match wins. A mode without zones on this floor, or without one at this point,
    // stays unset.
    const zone = floor.locations[mode]?.find(({ shape }) => holds(shape, at))
    if (zone) found[mode] = zone.zoneID
  }
  return found
}
