/** Moves the focus to the previous or next of `stops` on the given arrow keys, wrapping around at the ends. */
export function moveFocus(event: KeyboardEvent, keys: [back: string, forth: string], stops: HTMLElement[]) {
  const forth = event.key === keys[1]
  if (!forth && event.key !== keys[0]) return
  event.preventDefault()
  const at = stops.indexOf(document.activeElement as HTMLElement)
  stops.at(forth ? (at + 1) % stops.length : Math.max(at, 0) - 1)?.focus()
}
