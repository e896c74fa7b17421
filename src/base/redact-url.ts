/** An address of a person, also when it is encoded; a name and password before a host look the same. */
const PERSON = /[^/?#&=@\s]+(?:@|%40)[^/?#&=@\s]+/gi
const CODE = /(\/authenticate\/)[^/?#]+/gi
const SECRET = /([?#&](?:code|state|\w*token|password|secretkey)=)[^&#]*/gi

/** What reports may say of a request or a page: where it was, without codes, queries and addresses of people. */
export const redactUrl = (address: string) =>
  address
    .replace(/[?#].*/s, '')
    .replace(CODE, '$1…')
    .replace(PERSON, '…')

/** The message of an error names the address that failed. */
export const redactMessage = (message: string) => message.replace(/(?:https?:\/)?\/\S+/g, redactUrl)

/** Of a link that somebody followed, reports want to know all but its secrets. */
export const redactLink = (address: string) => address.replace(CODE, '$1…').replace(SECRET, '$1…').replace(PERSON, '…')
