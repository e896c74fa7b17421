/**
 * Title and description of the toast that announces the new maps.
 */
export const texts = {
  newFloorMaps: "Check out Auralo's Fresh New Floor Maps!",
  floorMapUpdated: "We've updated your floor map, toggle, and legend for a better experience.",
} as const
