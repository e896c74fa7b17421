import { build } from '../scripts/prepare.mjs'

/** The journeys go through the built app, as its users do. */
export const setup = () => build()
