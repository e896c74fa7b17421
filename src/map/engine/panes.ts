/** The z-index of each pane. Leaflet's tiles are at 200, so the first four panes show through the floor plan. */
export const paneLevels = {
  ground: 100,
  nbhd: 110,
  air: 120,
  occupancy: 140,
  light: 430,
  amenities: 450,
  'room-markers': 460,
  selection: 465,
  nbhdLabel: 470,
  route: 480,
  blueDot: 590,
  pins: 600,
  routeMarkers: 610,
  routeSteps: 620,
  locationPopup: 700,
} as const

export type PaneName = keyof typeof paneLevels
