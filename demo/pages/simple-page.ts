/*
 * Builds small standalone HTML pages around one shared inline stylesheet. The stylesheet is
 * assembled once, when the module loads, and includes the exported font rules. Because `showPage`
 * inserts its arguments as markup, a caller with variable text has to pass it through
 * `escapeMarkup` first.
 */
import type { FastifyReply } from 'fastify'

/**
 * With `swap`, text appears in a fallback font until these files have loaded.
 */
export const fonts = `@font-face { font-family: Rubik; font-weight: 400; font-display: swap; src: url(/login/rubik-400.woff2) format("woff2") }
@font-face { font-family: Rubik; font-weight: 500; font-display: swap; src: url(/login/rubik-500.woff2) format("woff2") }`

const style = `
${fonts}
* { box-sizing: border-box; margin: 0 }
body { display: grid; place-content: center; min-height: 100vh; padding: 24px 16px; background: #211943; color: #211943; font: 400 16px/24px Rubik, Helvetica, sans-serif }
main { display: grid; gap: 20px; width: min(440px, 100vw - 32px); padding: 32px 24px; border-radius: 8px; background: #fff }
h1 { font: 500 22px/28px Rubik, Helvetica, sans-serif; letter-spacing: -.01em }
p { color: #5F5980 }
form { display: grid; gap: 16px }
label { display: flex; gap: 12px }
input { flex: none; width: 24px; height: 24px; margin: 0; accent-color: #5A4BC4 }
a, button { display: block; padding: 16px 24px; border: 0; border-radius: 999px; background: #5A4BC4; color: #fff; font: 500 16px/20px Rubik, Helvetica, sans-serif; text-align: center; text-decoration: none; cursor: pointer }
a:hover, button:hover { background: #463A9E }
:focus-visible { outline: 3px solid #0071C7; outline-offset: 2px }`

/** Sends a minimal HTML page for the server or a faked external service. `title` and `contents` are not escaped. */
export const showPage = (reply: FastifyReply, title: string, contents: string) =>
  reply.type('text/html; charset=utf-8').send(`<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${title}</title>
<link rel="icon" href="data:,">
<style>${style}</style>
<main><h1>${title}</h1>${contents}</main>
</html>`)

/**
 * Replaces each character by its numeric reference, so `<` becomes `&#60;`. Quotes are included,
 * so the result also fits inside a quoted attribute. The single pass keeps the new ampersands from
 * being escaped again.
 */
export const escapeMarkup = (text: string) => text.replace(/[&<>"']/g, char => `&#${char.charCodeAt(0)};`)
