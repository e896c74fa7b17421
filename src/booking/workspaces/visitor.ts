export interface Visitor {
  firstName: string
  lastName: string
  email: string
}

/** The server stores a visitor as one string with "|" between the fields, so the names must not contain "|". */
export function toVisitorText({ firstName, lastName, email }: Visitor): string {
  return [firstName.replaceAll('|', ' '), lastName.replaceAll('|', ' '), email].join('|')
}

export function parseVisitorText(text: string): Visitor {
  const [firstName = '', lastName = '', ...email] = text.split('|')
  return { firstName, lastName, email: email.join('|') }
}
