/*
 * Finds the quickest way through a set of links. The links are first indexed by both of their
 * ends, then stops are settled in order of travel time until one is a target, and the path is read
 * backwards from there. Link times must not be negative, or a settled stop might not be final.
 */
import type { Link, Stop } from './ways'

export interface Path {
  stops: Stop[]
  /** `links[i]` connects `stops[i]` to `stops[i + 1]`. */
  links: Link[]
}

/**
 * Stops are equal when floor and coordinates match exactly, so links join only where their ends
 * have identical numbers.
 */
const keyOf = ({ floorId, x, y }: Stop) => `${floorId} ${x} ${y}`

/** Dijkstra's algorithm: finds the fastest path to any of the targets. Returns null if none is reachable. */
export function shortestPath(links: Iterable<Link>, from: Stop, targets: readonly Stop[]): Path | null {
  const linksAt = new Map<string, { link: Link; to: Stop }[]>()
  for (const link of links)
    for (const [here, to] of [link.ends, [link.ends[1], link.ends[0]] as const]) {
      const known = linksAt.get(keyOf(here))
      if (known) known.push({ link, to })
      else linksAt.set(keyOf(here), [{ link, to }])
    }

  const goals = new Set(targets.map(keyOf))
  const reached = new Map<string, { stop: Stop; seconds: number; by?: Link; previous?: string }>()
  const open = new Set([keyOf(from)])
  reached.set(keyOf(from), { stop: from, seconds: 0 })
  while (open.size > 0) {
    const key = [...open].reduce((best, next) =>
      reached.get(next)!.seconds < reached.get(best)!.seconds ? next : best,
    )
    open.delete(key)
    // Tested when a stop is settled, not when it is first seen, because a faster way to it may
    // still turn up until then.
    if (goals.has(key)) return walkBack(key)
    const { seconds } = reached.get(key)!
    for (const { link, to } of linksAt.get(key) ?? []) {
      const then = seconds + link.seconds
      // Only a strictly faster way replaces a known one. This also keeps the start without a
      // predecessor, on which `walkBack` relies to end.
      if (then >= (reached.get(keyOf(to))?.seconds ?? Infinity)) continue
      reached.set(keyOf(to), { stop: to, seconds: then, by: link, previous: key })
      open.add(keyOf(to))
    }
  }
  return null

  function walkBack(goal: string): Path {
    const path: Path = { stops: [], links: [] }
    for (let key: string | undefined = goal; key !== undefined;) {
      const { stop, by, previous }: { stop: Stop; by?: Link; previous?: string } = reached.get(key)!
      path.stops.unshift(stop)
      // The start has no link, so there is one link fewer than stops. A start that is itself a
      // target gives one stop and no links.
      if (by) path.links.unshift(by)
      key = previous
    }
    return path
  }
}
