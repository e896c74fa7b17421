import { build } from '../scripts/prepare.mjs'

/** The end-to-end tests run against the production build. */
export const setup = () => build()
