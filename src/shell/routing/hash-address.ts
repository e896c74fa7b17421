import { BrowserLocationConfig, HashLocationService, locationPluginFactory, type UIRouter } from '@uirouter/core'

/** The library's own keeps every address in the history, also one that is replaced: nobody would get back past it. */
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
