import type { Lighting } from '../../base/records/comfort'

export type LightLevel = Lighting['levels'][number]

export const isOff = ({ name }: LightLevel) => name.toLowerCase() === 'off'

/** Three-step switches may report their brightness in percent; this maps it to step 1, 2 or 3. */
const stepOf = (percent: number) => (percent < 33 ? 1 : percent < 66 ? 2 : 3)

/** Maps the reported brightness to one of the switch's levels. For a dimmer it rounds up to the next level. */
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
