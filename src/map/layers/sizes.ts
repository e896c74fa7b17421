// Sizes on the plan. `feetPerPixel` is the floor's `marker_scaling_factor`.

/** A desk is three feet wide. In floor pixels. */
export const getDeskWidth = (feetPerPixel: number) => 3 / feetPerPixel

/** Floor pixels per screen pixel. */
export const getPixelSize = (zoom: number) => 2 ** (3 - zoom)

/** In floor pixels. A room's marker grows more slowly than the plan, so that it stays visible when zoomed out. */
export const getRoomRadius = (feetPerPixel: number, zoom: number) =>
  (((1.75 / feetPerPixel) * Math.max(0.75, zoom)) / 3) * getPixelSize(zoom)
