import '@fontsource/rubik/300.css'
import '@fontsource/rubik/400.css'
import '@fontsource/rubik/500.css'
import './kit/styles/tokens.css'
import './kit/styles/base.css'
import { start } from './startup/start'

void start('#app')
