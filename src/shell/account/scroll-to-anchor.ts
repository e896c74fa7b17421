/** Within a text, a link such as "#rules" leads to the place of that name; as an address it would leave the page. */
export function scrollToAnchor(event: MouseEvent) {
  const text = event.currentTarget as HTMLElement
  const address = (event.target as Element).closest('a')?.getAttribute('href')
  if (!address?.startsWith('#')) return
  event.preventDefault()
  event.stopPropagation()
  const name = address.slice(1)
  const places = [text, ...text.querySelectorAll<HTMLElement>('[id], a[name]')]
  const place = name ? places.find(each => each.id === name || each.getAttribute('name') === name) : text
  place?.scrollIntoView({ behavior: 'smooth' })
}
