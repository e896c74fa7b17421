/**
 * Supplies the toast texts, passed through `t`, for when no zone is found.
 */
export const texts = {
  noZone: {
    title: "Your current location may be outside of Auralo's maps",
    description: 'Select another location on the map',
  },
} as const
