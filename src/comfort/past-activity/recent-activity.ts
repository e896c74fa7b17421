import { CurrentFeature } from '../../data/features/current-feature'
import { usePastActivity } from '../../data/status/past-activity-store'

/** What people in the zone asked for lately, where the building shows it: votes on the air or changes of the lights. */
export const recentActivity = (mode: 'air' | 'light') =>
  CurrentFeature.get('pastActivity').hasBuildingAccess()
    ? usePastActivity().list.filter(({ type, level }) => (mode === 'air' ? type : level))
    : []
