import { fillPlaceholders, t } from '../../base/translator'
import { useUserInfo } from '../../data/user/user-info-store'
import { texts } from './texts'

/** Translates the English title that the server gives to the user's unnamed meetings. Other titles stay as they are. */
export function translateMeetingTitle(title: string): string {
  const { firstName, lastName } = useUserInfo()
  const params = { organizer: `${firstName} ${lastName}` }
  return title === fillPlaceholders(texts.reservationViaAuralo, params) ? t(texts.reservationViaAuralo, params) : title
}
