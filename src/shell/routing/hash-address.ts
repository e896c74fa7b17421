import { BrowserLocationConfig, HashLocationService, locationPluginFactory, type UIRouter } from '@uirouter/core'

/** UI-Router's hash location service adds a history entry even for a replace, which traps Back on redirects. */
class HashAddress extends HashLocationService {
  constructor(router?: UIRouter) {
    super(router!)
  }
  override _set(state: unknown, title: string, url: string, replace: boolean) {
    if (replace) location.replace(`#${url}`)
    else super._set(state, title, url, replace)
  }
}

export const hashAddressPlugin = locationPluginFactory('hashAddress', false, HashAddress, BrowserLocationConfig)
