/** Whether this page is the lobby kiosk. Reads the address, because the router starts only once the server responds. */
export const isKiosk = () => /^#?\/kiosk\/?(\?|$)/.test(location.hash || location.pathname)
