import styles from './card-page.css?inline'

/**
 * The empty document for a card's iframe. The CSP blocks scripts that the sanitizer misses, and <base> keeps links from
 * loading in the card. (`sandbox` would do both, but iOS then delivers no click events for links.)
 */
export const cardPage = `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="script-src 'none'">
<base target="_blank">
<style>${styles}</style>
<body>`
