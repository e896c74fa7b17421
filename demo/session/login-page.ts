/*
 * Builds the complete sign-in page as one HTML string, with its styles inline. The page offers two
 * ways in that post the same fields to the same address: a form to type into, and one small form
 * per listed person with the credentials already filled in. Both carry the redirect target along
 * in a hidden field. Text that comes from the request or from an account is escaped as it is
 * inserted, while the problem message is looked up in a fixed table.
 */
import { escapeMarkup, fonts } from '../pages/simple-page'
import { emailOf, passwordOf, type Account } from '../seed/accounts'

/**
 * Messages by the problem code in the query string. The page shows only these texts, so an unknown
 * code displays nothing instead of echoing what the URL said. The key type is unknown because a
 * query value need not be a string.
 */
const PROBLEMS = new Map<unknown, string>([
  ['credentials', 'This e-mail address and password do not fit together. Please try again.'],
  ['password_confirm', 'Please confirm your password to go on.'],
  ['link_expired', 'This link was used before or is too old. Please sign in here.'],
])

/**
 * One column on narrow screens, two from 768px. The red border on inputs matches the mere presence
 * of aria-invalid, whatever its value, so the attribute has to be left out entirely for a valid
 * field.
 */
const style = `
${fonts}
* { box-sizing: border-box; margin: 0 }
body { min-height: 100vh; background: #211943; color: #fff; font: 400 16px/24px Rubik, Helvetica, sans-serif; overflow-wrap: anywhere }
header { display: flex; align-items: center; gap: 9px; height: 60px; padding: 0 16px; font-size: 26px; font-weight: 500; letter-spacing: -.03em }
main { display: grid; gap: 32px; max-width: 1040px; margin: 0 auto; padding: 0 16px 40px }
h1 { font: 500 28px/34px Rubik, Helvetica, sans-serif; letter-spacing: -.01em }
h2 { font: 500 22px/28px Rubik, Helvetica, sans-serif; letter-spacing: -.01em }
.house { display: block; width: 100%; height: 132px }
.card { display: grid; gap: 20px; padding: 24px 20px; border-radius: 8px; background: #fff; color: #211943 }
label { display: grid; gap: 4px; font-weight: 500 }
.card input { width: 100%; height: 52px; padding: 0 14px; border: 1px solid #857DA6; border-radius: 8px; background: #fff; color: inherit; font: inherit; font-weight: 400 }
.card input[aria-invalid] { border: 2px solid #B3261E }
.problem { display: flex; gap: 10px; padding: 12px; border-radius: 8px; background: #FBE9E7; color: #B3261E; font-weight: 500 }
.problem svg { flex: none }
button { border: 0; cursor: pointer; color: #fff; font: 500 16px/20px Rubik, Helvetica, sans-serif }
.go { height: 52px; border-radius: 999px; background: #5A4BC4 }
.go:hover { background: #463A9E }
:focus-visible { outline: 3px solid #FFE3A8; outline-offset: 2px }
.card a { justify-self: center; padding: 10px; color: #5A4BC4 }
.card :focus-visible { outline-color: #0071C7 }
.quiet { margin-top: 8px; color: #CFC6EC }
.quiet b { font-weight: 500; white-space: nowrap; color: #fff }
ul { display: grid; gap: 8px; margin-top: 16px; padding: 0; list-style: none }
.person { display: flex; align-items: center; gap: 14px; width: 100%; min-height: 56px; padding: 7px 20px 7px 8px; border-radius: 28px; background: #342A63; text-align: left }
.person:hover { background: #4B3F86 }
.person i { flex: none; width: 42px; height: 42px; border-radius: 50%; background: #CFC6EC; color: #211943; font-style: normal; line-height: 42px; text-align: center }
.person small { display: block; color: #CFC6EC; font: 400 14px/20px Rubik, Helvetica, sans-serif }
@media (min-width: 768px) {
  header { height: 72px; padding: 0 28px }
  main { grid-template-columns: 1fr 1fr; gap: 56px; padding: 16px 32px 40px }
  .house { height: 180px }
  .card { padding: 32px }
}`

/**
 * A form of its own for each person, so that one click signs in without a script and the login
 * route needs no special case. The badge takes the initials by regex: "Ada Mary King" becomes
 * "AM", since everything after the second initial is swallowed. A name without a space, or whose
 * first word ends in a non-ASCII letter, does not match and is shown whole.
 */
const person = (account: Account, next: string) => `<li><form method="post" action="/login/">
<input type="hidden" name="email" value="${escapeMarkup(emailOf(account))}">
<input type="hidden" name="password" value="${escapeMarkup(passwordOf(account))}">
<input type="hidden" name="next" value="${escapeMarkup(next)}">
<button class="person"><i aria-hidden="true">${escapeMarkup(account.fullName.replace(/(\w)\w* (\w).*/, '$1$2'))}</i>
<span>${escapeMarkup(account.fullName)}<small>${escapeMarkup(account.shows)}</small></span></button></form></li>`

/**
 * Everything that varies between two renderings of the page; the function reads no other state.
 */
interface LoginPage {
  /**
   * The raw code from the query string, looked up in PROBLEMS.
   */
  problem: unknown
  /**
   * Where to go after signing in. Expected to be reduced to a local path already, because the page
   * only escapes it.
   */
  next: string
  /**
   * Prefills the e-mail field; an empty string means nothing is known yet.
   */
  email: string
  /**
   * Must not be empty: the first account also serves as the written example of an e-mail address
   * and password.
   */
  people: readonly Account[]
  /**
   * Base URL of the other server, without a trailing slash, as "/login/" is appended to it.
   * Undefined or empty leaves the link out.
   */
  neighbour: string | undefined
}

/** Renders the sign-in page, which works without JavaScript. */
export function loginPage({ problem, next, email, people, neighbour }: LoginPage): string {
  const message = PROBLEMS.get(problem)
  // Only wrong credentials mark both inputs as invalid. The description points at the element with
  // the id "problem", which exists in this case because PROBLEMS has a text for "credentials".
  const invalid = problem === 'credentials' ? ' aria-invalid="true" aria-describedby="problem"' : ''
  // Exactly one input gets the focus: the e-mail field while it is empty, otherwise the password
  // field, which is then the only one left to fill in.
  const focus = (here: boolean) => (here ? ' autofocus' : '')
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Sign in · Auralo</title>
<link rel="icon" href="data:,">
<style>${style}</style>
<header>
<svg viewBox="0 0 40 40" width="34" height="34" aria-hidden="true"><rect x="13" y="5" width="22" height="8" rx="4" fill="#EF5A2C"/><rect x="5" y="16" width="30" height="8" rx="4" fill="#fff"/><rect x="5" y="27" width="22" height="8" rx="4" fill="#6AC7C4"/></svg>auralo
</header>
<main>
<section>
<img class="house" src="/media/b-hq.svg" alt="">
<form class="card" method="post" action="/login/">
<h1>Sign in</h1>
${message ? `<p class="problem" id="problem" role="alert"><svg viewBox="0 0 24 24" width="24" height="24" fill="none" stroke="currentColor" stroke-width="1.9" stroke-linecap="round" aria-hidden="true"><circle cx="12" cy="12" r="9"/><path d="M12 8v4M12 16v.01"/></svg>${message}</p>` : ''}
<label>E-mail <input name="email" type="email" autocomplete="username" required value="${escapeMarkup(email)}"${invalid}${focus(!email)}></label>
<label>Password <input name="password" type="password" autocomplete="current-password" required${invalid}${focus(!!email)}></label>
<input type="hidden" name="next" value="${escapeMarkup(next)}">
<button class="go">Sign in</button>
${neighbour ? `<a href="${escapeMarkup(neighbour)}/login/?auraloAppNewServerUrl">I work in Harbor Point</a>` : ''}
</form>
</section>
<section aria-labelledby="people">
<h2 id="people">Just looking around?</h2>
<p class="quiet">Step in as one of these people, or type an e-mail address such as <b>${escapeMarkup(emailOf(people[0]!))}</b> with the password <b>${escapeMarkup(passwordOf(people[0]!))}</b>.</p>
<ul>${people.map(account => person(account, next)).join('')}</ul>
</section>
</main>
</html>`
}
