/*
 * Loads the global styles ahead of the app's modules, then starts the app on `#app`.
 */
import './kit/styles/fonts.css'
import './kit/styles/tokens.css'
import './kit/styles/base.css'
import { start } from './startup/start'

void start('#app')
