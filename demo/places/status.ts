import type { Lighting, StatusLocation, StatusReply } from '../../src/base/records/comfort'
import type { Id } from '../../src/base/records/common'
import type { User } from '../session/users'
import { zones, zonesAt } from '../seed/locations'
import type { World } from '../world'

const DIMMER: Lighting = {
  disabled: false,
  type: 'dim',
  levels: [
    { id: 100, name: 'high' },
    { id: 75, name: 'medium' },
    { id: 30, name: 'low' },
    { id: 0, name: 'off' },
  ],
  scenes: [
    { id: 1, name: 'Meeting' },
    { id: 2, name: 'Screen' },
    { id: 3, name: 'Evening' },
  ],
  test_enabled: true,
  shades_enabled: true,
}

/** One floor of Birch House shows every kind of air zone; all others are ordinary. */
const AIR: Record<Id, Partial<StatusLocation>> = {
  'za-hq-3-2': { buddy_mode: true },
  'za-hq-3-3': { heat_works: false },
  'za-hq-3-4': { feedback_only: true },
  'za-hq-3-6': { disabled: true },
}
/** The same for lights; null means there are none. */
const LIGHT: Record<Id, Lighting | null> = {
  'zl-hq-3-2': {
    ...DIMMER,
    type: 'lmh',
    levels: [
      { id: 3, name: 'high' },
      { id: 2, name: 'medium' },
      { id: 1, name: 'low' },
    ],
  },
  'zl-hq-3-3': {
    ...DIMMER,
    levels: [100, 80, 60, 40, 20, 0].map(id => ({ id, name: id ? `${id} %` : 'off' })),
    scenes: ['Meeting', 'Screen', 'Evening', 'Focus', 'Lunch', 'Video', 'Cleaning', 'Night'].map((name, i) => ({
      id: i + 1,
      name,
    })),
  },
  'zl-hq-3-4': { disabled: false, levels: [], scenes: [], test_enabled: false, shades_enabled: true },
  'zl-hq-3-6': { ...DIMMER, disabled: true },
  'zl-hq-3-7': null,
}
const AFTER_HOURS_ONLY = 'zl-hq-3-5'
const BUILDING_OFF = 'za-hq-3-7'
const CANNOT_COOL = 'za-hq-3-9'

/** How the user's zone is doing while nobody asks for anything; null without a zone. */
export function statusOf(world: World, user: User): StatusReply | null {
  const placed = user.zoneId === undefined ? undefined : zones.get(user.zoneId)
  if (!placed) return null
  const { zone, mode, floor, building } = placed
  const others = zonesAt(floor, user.at)
  const air = mode === 'air' ? zone.zoneID : others.air
  const light = mode === 'light' ? zone.zoneID : others.light
  delete others[mode]
  const lighting = light === undefined ? null : (LIGHT[light] ?? (light in LIGHT ? null : DIMMER))
  const isOff = air === BUILDING_OFF
  return {
    status: [isOff ? 'off' : 'default'],
    voted: false,
    complaint_status: null,
    float_failure: air === CANNOT_COOL ? 1 : 0,
    server_time: Math.floor(world.clock.now() / 1000),
    lockout: 0,
    mode,
    location: {
      zone_id: zone.zoneID,
      visname: zone.zoneName,
      floor: floor.name,
      floor_id: floor.id,
      other_mode_zones: others,
      coordinates: user.at,
      buddy_mode: false,
      heat_works: true,
      feedback_only: zone.feedbackOnly ?? false,
      lockout_duration: 600,
      disabled: false,
      off_hours_only: mode === 'light' && light === AFTER_HOURS_ONLY,
      show_timer: false,
      ...(air && AIR[air]),
    },
    building: { id: building.id, shortname: building.shortname, fullname: building.fullname },
    ambient_air: isOff ? 'off' : 'ventilation',
    temperatures: { temperature: restingTemperature(world.seed, air ?? zone.zoneID) },
    conflict_causing_actions: [],
    work_order: {
      allow_anonymous: true,
      description_required: false,
      tags: [
        { value: 'leak', text: 'Leak' },
        { value: 'noise', text: 'Noise' },
        { value: 'cleaning', text: 'Cleaning' },
      ],
    },
    announcements: { error: [], warning: [] },
    surveys: { show_validation_survey: user.name === 'eve', post_validation_survey_url: '' },
    recent_complaints: [],
    ...(lighting ? { brightness: lighting } : {}),
  }
}

/** Between 70 and 74 °F, always the same for a zone. */
function restingTemperature(seed: number, zoneId: Id): number {
  const mixed = [...zoneId].reduce((sum, sign) => (sum * 31 + sign.charCodeAt(0)) % 9973, seed)
  return 70 + (mixed % 41) / 10
}
