import type { Id, Ms, Sec, XY } from './common'
import type { ZoneMode } from './places'

export type VoteKind = 'toocold' | 'none' | 'toohot'

/** Comfort status of the user's zone: the response of `/building/_current/` and of every vote. */
export interface StatusReply {
  /** The second element is set for "conflict", the third for "toohotvote" and "toocoldvote". */
  status: [key: StatusKey, conflictEnds?: Sec | null, voter?: { is_you: boolean } | null]
  voted: boolean
  complaint_status?: Complaint | null
  /** Above 0 when the zone cannot cool as requested. */
  float_failure: number
  server_time: Sec
  /** When the user may vote again; 0 or missing means now. */
  lockout?: Sec
  mode: ZoneMode
  location?: StatusLocation
  building: { id: Id; shortname: string; fullname: string }
  ambient_air?:
    'ventilation' | 'cooling' | 'min-cooling' | 'moderate-cooling' | 'max-cooling' | 'non-cooling' | 'heating' | 'off'
  /** Degrees Fahrenheit. */
  temperatures?: { temperature: number }
  branding?: unknown
  /** Actions that would conflict with another occupant's recent vote. */
  conflict_causing_actions: (VoteKind | 'cancel')[]
  /** Null: no work requests here. */
  work_order: {
    allow_anonymous: boolean
    description_required: boolean
    tags: { value: string; text: string }[]
  } | null
  announcements?: Record<'error' | 'warning', Announcement[]>
  surveys?: { show_validation_survey: boolean; post_validation_survey_url: string }
  recent_complaints: RecentComplaint[]
  /** Missing: the zone has no lights. */
  brightness?: Lighting
}

export type StatusKey =
  | 'default'
  | 'off'
  | 'conflict'
  | 'toohotvote'
  | 'toocoldvote'
  | 'pre-coldblast'
  | 'coldblast'
  | 'pre-hotblast'
  | 'hotblast'
  | 'noblast_toohot'
  | 'noblast_toocold'
  | 'auralo'
  | 'lockedout'
  | 'toohot'
  | 'toocold'

export interface StatusLocation {
  zone_id: Id
  visname: string
  floor: string
  floor_id: Id
  other_mode_zones: Partial<Record<ZoneMode, Id>>
  coordinates?: XY
  buddy_mode: boolean
  heat_works: boolean
  feedback_only: boolean
  /** Seconds. */
  lockout_duration: number
  disabled: boolean
  off_hours_only: boolean
  show_timer: boolean
}

export interface Complaint {
  /** Missing: still pending. */
  status?: string
  method?: 'heat' | 'cool'
  command?: { submitted_at: Sec; max_staleness: number }
  initiators?: { is_you: boolean }[]
}

export interface Announcement {
  id: Id
  headline: string
  body: string
  dismissable?: boolean
  suppressForStatus?: string[]
}

/** A vote, or a change of the lights for some minutes. */
export type RecentComplaint = { created_at: Ms; first_name: string; name: string } & (
  { type: VoteKind } | { level_name: string; duration: number }
)

export interface Lighting {
  disabled: boolean
  type?: 'dim' | 'lmh'
  levels: { id: number; name: string }[]
  scenes: { id: number; name: string }[]
  test_enabled: boolean
  shades_enabled: boolean
}

/** Preferred temperatures of a zone over the day. */
export interface TempPrefs {
  zone?: PreferenceCurve
  user?: PreferenceCurve
  /** Milliseconds since the building's midnight. */
  bldg_day_start?: number
  bldg_day_end?: number
  bldg_time?: number
}

export interface PreferenceCurve {
  /** Degrees Fahrenheit in equal steps over the whole day, never empty. */
  low: [time: number, temp: number][]
  high: [time: number, temp: number][]
  /** Time ranges that still use default values because there are no votes to learn from. */
  defaults: [from: number, to: number][]
  /** Grouped by age, newest first. */
  requests: Record<VoteKind, { temp: number; time: number; date: string }[][]>
}

export interface LightState {
  /** 0 is off. Dimmers: on the scale of the level ids; others: 0 to 100. */
  currentLightLevel: number
  /** 0 is up, 100 is down. */
  currentShadeLevel: number
  /** 0 is open, 100 is closed. */
  currentShadeTilt: number
  currentShadeWeatherAlarm: boolean
}
