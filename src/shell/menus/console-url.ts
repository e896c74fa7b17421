/**
 * The console URL for the first of `buildings` (short names) that the user may manage. Falls back to the user's first
 * console, or to an empty string if there is none.
 */
export function consoleUrl(
  consoles: readonly string[],
  buildings: readonly (string | undefined)[],
  hasRoomPages: boolean,
): string {
  const building = buildings.find(shortname => shortname !== undefined && consoles.includes(shortname)) ?? consoles[0]
  if (building === undefined) return ''
  return `/console/${hasRoomPages ? 'room/config/' : ''}?bldg=${encodeURIComponent(building)}`
}
