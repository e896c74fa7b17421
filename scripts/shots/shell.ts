import { pageShot, type Shot } from '../shot'

export const shots: Shot[] = [
  pageShot('notifications', '/app/more/notifications'),
  pageShot('preferences', '/app/more/preferences'),
  pageShot('about', '/app/more/about'),
  pageShot('invite', '/app/more/share'),
  pageShot('rate', '/app/more/rate'),
  pageShot('first-building', '/', 'cleo'),
]
