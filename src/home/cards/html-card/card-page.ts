import styles from './card-page.css?inline'

/**
 * The page inside the card, still empty. What the cleaner may miss cannot run there, and no site opens in the card.
 * (`sandbox` would say the same, but iPhones then hear no click on a link.)
 */
export const cardPage = `<!doctype html>
<meta http-equiv="Content-Security-Policy" content="script-src 'none'">
<base target="_blank">
<style>${styles}</style>
<body>`
