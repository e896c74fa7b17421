import type { Rolldown } from 'vite'

const OVERLAYS = /\/(app-overlays|toast|user-menu|user-notification)\.vue/
/** A few small modules for which home's weather and HTML cards would otherwise load all of `basics`. */
const HOME_HELPERS = /\/(move-focus|marked-text|open-in-app|card-analytics)\.ts|outline\/(check|dots)\.svg/

/** What most pages need. Few files matter more than few bytes: a browser loads only six at a time over HTTP/1.1. */
const BASICS =
  /@tabler\/|src\/base\/|src\/kit\/([\w-]+\.vue|text|notices|links|gestures|cards|icons\/core-icon|temperature\/temperature-switcher|controls\/(use-float|popover|dropdown|core-tooltip))/

/** Collects the matching modules that more than one lazy chunk imports. */
const shared = (name: string, test: RegExp) => ({ name, test, minShareCount: 2 })

/** The top folder under `src` names a feature's shared chunk. */
const featureOf = (file: string) => /.*\/src\/([\w-]+)\//.exec(file)?.[1]

/**
 * How the build combines modules into chunks. Without groups a page would load some 60 tiny files. A group also
 * captures its modules' imports, so a group must come after the groups that it builds on.
 */
export const chunkGroups: Rolldown.CodeSplittingGroup[] = [
  // Everything that the first screen needs.
  { name: 'index', tags: ['$initial'] },
  // Follows right after the first screen, on every page.
  { name: 'overlays', test: file => OVERLAYS.test(file) || HOME_HELPERS.test(file) },

  shared('basics', BASICS),
  shared('forms', /src\/kit\/(forms|controls\/switch-button)/),
  shared('dates', /src\/kit\/dates/),
  shared('places', /src\/(kit\/(availability|icons|position)|data\/(availability|neighborhoods|position|directions))/),
  shared('reservations', /src\/data\/reservations/),
  // Home's server cards use these, and would otherwise load them with all the booking forms.
  shared('keyboard', /src\/kit\/focus/),
  shared('calendar-access', /src\/data\/calendar-access/),
  shared('card-parts', /src\/home\/cards\/(transit|table|menu|parking|shared)\//),
  // Home's cards and the check-in dialogs show bookings, but need none of the forms.
  shared('booking-lists', /src\/booking\/(my-bookings|check-in|cards|form\/paper-note|workspaces\/[\w-]+\.ts)/),
  shared('map', /src\/map\/|node_modules\/leaflet/),
  { name: featureOf, debugName: 'feature', test: /src\/(booking|comfort|rating)\//, minShareCount: 2 },
]
