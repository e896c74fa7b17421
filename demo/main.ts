/*
 * Opens the demo building with the built web and phone pages.
 */
import { fileURLToPath } from 'node:url'
import { openBuilding } from './open-building'

const built = (name: string) => fileURLToPath(new URL(`../dist/${name}`, import.meta.url))

await openBuilding({ pages: { web: built('web'), phone: built('phone') } })
