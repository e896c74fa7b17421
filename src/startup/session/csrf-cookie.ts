/** The server's CSRF cookie. Every sign-in changes it. Empty where it cannot be read, as in the phone build. */
export const csrfCookie = () => /(?:^|; )csrftoken=([^;]*)/.exec(document.cookie)?.[1] ?? ''
