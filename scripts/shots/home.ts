/*
 * One shot of the loaded home page, signed in as Ada.
 */
import { pageShot, type Shot } from '../shot'

export const shots: Shot[] = [pageShot('home', '/')]
