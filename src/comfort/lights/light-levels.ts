import type { Lighting } from '../../base/records/comfort'

export type LightLevel = Lighting['levels'][number]

export const isOff = ({ name }: LightLevel) => name.toLowerCase() === 'off'

/** Switches with three steps tell in percent how bright it is. */
const stepOf = (percent: number) => (percent < 33 ? 1 : percent < 66 ? 2 : 3)

/** The level that comes nearest to what the lights report: for a dimmer the next one above. */
export function getNearestLevel(
  type: Lighting['type'],
  onLevels: readonly LightLevel[],
  offLevel: LightLevel | undefined,
  reported: number | undefined,
): LightLevel | undefined {
  if (reported === undefined) return undefined
  const value = Math.trunc(reported)
  if (value === 0) return offLevel
  const levelOf = (wanted: number) => onLevels.find(({ id }) => id === wanted)
  if (type === 'lmh') return levelOf(value) ?? levelOf(stepOf(value))
  if (type === 'dim') return levelOf(Math.min(...onLevels.map(({ id }) => id).filter(id => id >= value)))
  return levelOf(value)
}
