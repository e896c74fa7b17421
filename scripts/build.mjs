// `npm run build`: builds the web page into `dist/web` and the phone app into `dist/phone`.
import { build, install } from './prepare.mjs'

install()
build()
console.log('The web page is in dist/web, the phone app in dist/phone.')
