/** The first of these buildings, by short name, whose console the user may open, else any that they may open. */
export function consoleUrl(
  consoles: readonly string[],
  buildings: readonly (string | undefined)[],
  hasRoomPages: boolean,
): string {
  const building = buildings.find(shortname => shortname !== undefined && consoles.includes(shortname)) ?? consoles[0]
  if (building === undefined) return ''
  return `/console/${hasRoomPages ? 'room/config/' : ''}?bldg=${encodeURIComponent(building)}`
}
