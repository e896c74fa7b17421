import type { ScreenName } from '../../base/screens'
import { isMobileApp } from '../../base/settings'
import { states } from './states'

/** A screen and its ancestors, outermost first. */
function pathTo(name: ScreenName): ScreenName[] {
  const parent = states[name].parent ?? (name.includes('.') && (name.replace(/\.\w+$/, '') as ScreenName))
  return [...(parent ? pathTo(parent) : []), name]
}

/** Finds the screen at an address faster than the router, whose preparation takes a while. */
export const findScreen = (address: string) =>
  (Object.keys(states) as ScreenName[]).find(name => {
    if (states[name].abstract || !states[name].url) return false
    const url = pathTo(name).map(each => states[each].url?.replace(/\?.*/, '') ?? '')
    // Parameters are written as `:name` or `{name:type}`.
    const pattern = url.join('').replace(/[:{][^/]+/g, '[^/]+')
    return new RegExp(`^${pattern}/?$`).test(address)
  })

/** Starts loading the code of the page that the browser's address names. The transition to it reports a failure. */
export function preloadPage() {
  const screen = findScreen(isMobileApp ? location.hash.slice(1).replace(/\?.*/, '') : location.pathname)
  const views = screen ? pathTo(screen).flatMap(name => Object.values(states[name].views ?? {})) : []
  for (const view of views) view().catch(() => {})
}
