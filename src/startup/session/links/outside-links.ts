import type { AppService } from '../app-service'

const OUTSIDE = 'a.js-external-link, a[href^="tel:"], a[href^="mailto:"], a[target="_blank"]'

/** Intercepts clicks on external links on the phone, so that the app's web view never navigates away. */
export function listenForOutsideLinks(appService: AppService) {
  document.addEventListener('click', event => {
    const link = event.target instanceof Element ? event.target.closest<HTMLAnchorElement>(OUTSIDE) : null
    if (!link || event.defaultPrevented) return
    event.preventDefault()
    void appService.openInAppBrowser(link.getAttribute('href') ?? '', link.target !== '_self')
  })
}
