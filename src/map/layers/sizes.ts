// Sizes on the plan. `feetPerPixel` is the floor's `marker_scaling_factor`.

/** A desk is three feet wide. In floor pixels. */
export const getDeskWidth = (feetPerPixel: number) => 3 / feetPerPixel
