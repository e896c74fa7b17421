/** Click handler that scrolls to the target of a link such as "#rules". By default the link would change the route. */
export function scrollToAnchor(event: MouseEvent) {
  const container = event.currentTarget as HTMLElement
  const href = (event.target as Element).closest('a')?.getAttribute('href')
  if (!href?.startsWith('#')) return
  event.preventDefault()
  event.stopPropagation()
  const name = href.slice(1)
  const candidates = [container, ...container.querySelectorAll<HTMLElement>('[id], a[name]')]
  const target = name ? candidates.find(each => each.id === name || each.getAttribute('name') === name) : container
  target?.scrollIntoView({ behavior: 'smooth' })
}
