import { ref, watch, type Ref } from 'vue'
import type { Ms } from '../../../base/records/common'
import { dateFormatters } from '../../../base/time/date-formatters'
import { t } from '../../../base/translator'
import { useCurrentBuilding } from '../../../data/place/current-building-store'
import { texts } from '../texts'
import type { RoomTimes } from './room-times'

/** The text of the live region that tells screen reader users when new options have changed the start or the end. */
export function useTimesNotice(times: () => RoomTimes): Readonly<Ref<string>> {
  const notice = ref('')

  function describe() {
    const { day, start, end } = times()
    const format = (time: Ms | undefined) => dateFormatters.timeString(time ?? NaN, useCurrentBuilding().tz)
    const params = { date: dateFormatters.fullDay(day), start: format(start), end: format(end) }
    return { bothTimes: t(texts.srFetchBothTimes, params), endTime: t(texts.srFetchEndTimes, params) }
  }

  // Today's first start option changes every minute, so a change of the options alone is not announced.
  watch(
    () => ({ ...describe(), starts: times().startTimes.join(), ends: times().endTimes.join() }),
    (current, previous) => {
      if (times().start === undefined || times().end === undefined) notice.value = ''
      else if (current.starts !== previous.starts && current.bothTimes !== previous.bothTimes)
        notice.value = current.bothTimes
      else if (current.ends !== previous.ends && current.endTime !== previous.endTime) notice.value = current.endTime
    },
  )
  return notice
}
