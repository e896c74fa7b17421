import { CurrentFeature } from '../../data/features/current-feature'
import { usePastActivity } from '../../data/status/past-activity-store'

/** The zone's recent temperature votes or light changes. Empty if the building has this feature turned off. */
export const recentActivity = (mode: 'air' | 'light') =>
  CurrentFeature.get('pastActivity').hasBuildingAccess()
    ? usePastActivity().list.filter(({ type, level }) => (mode === 'air' ? type : level))
    : []
