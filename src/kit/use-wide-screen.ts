import { breakpoints } from './breakpoints'
import { useMediaQuery } from './use-media-query'

/** Whether the window is wide enough for the full header and for the tabs beside the page. */
export const useWideScreen = () => useMediaQuery(`(min-width: ${breakpoints.small}px)`)
