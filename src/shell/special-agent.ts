/** The browser is a service desk's, which neither installs the app nor invites coworkers. */
export const isSpecialAgent = (cookie = document.cookie) => /(^|; )special_agent=[^;]/.test(cookie)
