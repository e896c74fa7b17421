/*
 * Defines how each air status looks and reads, and opens the dialog that explains one. The entries
 * combine the zone's texts with a tone and an SVG, which the `?raw` imports supply as markup. The
 * dialog receives just the status key.
 */
import flame from '@tabler/icons/outline/flame.svg?raw'
import snowflake from '@tabler/icons/outline/snowflake.svg?raw'
import snowflakeOff from '@tabler/icons/outline/snowflake-off.svg?raw'
import wind from '@tabler/icons/outline/wind.svg?raw'
import type { StatusReply } from '../../base/records/comfort'
import { openDialog } from '../../kit/modals/open-dialog'
import { texts } from './texts'

/**
 * The map below is a record over this union, so a status added to the reply type needs an entry
 * there before the code compiles.
 */
export type AirStatusKey = NonNullable<StatusReply['ambient_air']>

interface AirStatus {
  name: string
  title?: string
  text: string
  tone: 'warm' | 'neutral' | 'cool'
  icon?: string
}

/**
 * One object serves all four cooling levels, so a change here affects each of them.
 */
const cooling: AirStatus = { ...texts.cooling, tone: 'cool', icon: snowflake }

/** The texts, colour and icon for each air status of a zone. */
export const airStatusMap: Readonly<Record<AirStatusKey, AirStatus>> = {
  ventilation: { ...texts.ventilation, tone: 'neutral', icon: wind },
  cooling,
  'min-cooling': cooling,
  'moderate-cooling': cooling,
  'max-cooling': cooling,
  'non-cooling': { ...texts.nonCooling, tone: 'warm', icon: snowflakeOff },
  heating: { ...texts.heating, tone: 'warm', icon: flame },
  off: { ...texts.off, tone: 'neutral' },
}

export const explainAirStatus = (statusKey: AirStatusKey) =>
  openDialog('airStatusModal', { statusKey }, { closeWithPage: true })
