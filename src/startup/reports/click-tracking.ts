/*
 * A single click listener on the document turns clicks into analytics events, taking names and
 * properties from the attributes of the nearest matching ancestor. The two lookups are
 * independent, so one click can send both events.
 */
import type { Properties } from '../../base/analytics'
import type { Tracker } from './tracker'

const closest = (event: MouseEvent, selector: string) =>
  event.target instanceof Element ? event.target.closest<HTMLElement>(selector) : null

function parse(text = '{}'): Properties {
  try {
    // Malformed JSON must not throw here, or the external link check after it would be skipped for
    // that click.
    return JSON.parse(text) as Properties
  } catch {
    return {}
  }
}

/** Tracks clicks on `.mixpanel-event` elements and, on the web, on external links and on buttons that act as one. */
export function trackClicks(tracker: Tracker, isMobileApp: boolean) {
  document.addEventListener('click', event => {
    const element = closest(event, '.mixpanel-event')
    if (element) {
      // Without an event name the default is empty, and `trackEvent` drops names shorter than two
      // characters.
      const { eventName = '', placement, eventProperties } = element.dataset
      tracker.trackEvent(eventName, {
        'Element ID': element.id,
        'Link Address': element.getAttribute('href') ?? undefined,
        'Element Placement': placement,
        ...parse(eventProperties),
      })
    }
    const link = isMobileApp ? null : closest(event, 'a.js-external-link, [data-link-address]')
    if (!link) return
    const properties = {
      'Link Address': link.dataset['linkAddress'] ?? link.getAttribute('href'),
      'Link Name': link.dataset['name'],
      referrer: document.referrer,
    }
    // The last argument is `isLeaving`, since the link may unload the page.
    tracker.trackEvent('External Link Click', properties, true)
  })
}
