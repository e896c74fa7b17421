/** Matches an e-mail address, also URL-encoded. It matches `user:password@host` credentials too. */
const PERSON = /[^/?#&=@\s]+(?:@|%40)[^/?#&=@\s]+/gi
const CODE = /(\/authenticate\/)[^/?#]+/gi
/** A scanned text can be anything, such as a sign-in code or a Wi-Fi password. */
const SCANNED = /(\/v1\/qrcode\/).*/s
const SECRET = /([?#&](?:code|state|\w*token|password|secretkey)=)[^&#]*/gi

/** Makes a URL safe for reports by removing the query, the hash, sign-in codes, scanned texts and e-mail addresses. */
export const redactUrl = (address: string) =>
  address
    .replace(/[?#].*/s, '')
    .replace(SCANNED, '$1…')
    .replace(CODE, '$1…')
    .replace(PERSON, '…')

/** Redacts the URLs inside an error message. */
export const redactMessage = (message: string) => message.replace(/(?:https?:\/)?\/\S+/g, redactUrl)

/** Like `redactUrl`, but keeps the query and masks only its secret parameters. */
export const redactLink = (address: string) => address.replace(CODE, '$1…').replace(SECRET, '$1…').replace(PERSON, '…')
