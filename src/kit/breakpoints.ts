/** The widths, in pixels, from which the layout changes; the style sheets use the same numbers. */
export const breakpoints = { tiny: 420, small: 768, medium: 1024, large: 1366 } as const
