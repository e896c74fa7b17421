import { usePhone, type PositioningProvider } from '../../base/phone'
import { useSuggestedCoordinates, type BeaconFix } from './suggested-coordinates-store'

export interface BeaconConfig {
  provider: PositioningProvider
  apiKey: string
  /** Only the INFSOFT provider uses a location id. */
  locationId?: unknown
}

type Report = Record<string, unknown>

/** For each provider, maps the fields of a `BeaconFix` to the field names in that provider's reports. */
const reportFields: Record<PositioningProvider, Record<Exclude<keyof BeaconFix, 'coords'>, string>> = {
  INFSOFT: { level: 'level', accuracyInMeters: 'accuracyInMeters', accuracyLevel: 'accuracyLevel' },
  SIGNIFY: { level: 'floorLevel', accuracyInMeters: 'horizontalAccuracy', accuracyLevel: 'accuracyLevel' },
  POINTR: { level: 'level', accuracyInMeters: 'type', accuracyLevel: 'accuracy' },
}

export const isKnownProvider = (name: unknown): name is PositioningProvider =>
  Object.keys(reportFields).includes(name as string)

function decode(report: unknown): Report | undefined {
  try {
    const record: unknown = report instanceof ArrayBuffer ? JSON.parse(new TextDecoder().decode(report)) : report
    return record && typeof record === 'object' ? (record as Report) : undefined
  } catch {
    return undefined
  }
}

/** Returns undefined for a report that cannot be read. */
export function toBeaconFix(provider: PositioningProvider, rawReport: unknown): BeaconFix | undefined {
  const report = decode(rawReport)
  if (!report) return undefined
  const fields = reportFields[provider]
  return {
    coords: { lat: Number(report.latitude), lng: Number(report.longitude) },
    level: report[fields.level],
    accuracyInMeters: report[fields.accuracyInMeters],
    accuracyLevel: report[fields.accuracyLevel],
  }
}

/** Starts the provider's SDK and stores its position fixes. Returns a function that stops it and clears the fix. */
export function startScan({ provider, ...config }: BeaconConfig): () => void {
  const locator = usePhone().locators[provider]
  const { updateBeaconData } = useSuggestedCoordinates()
  // The plugins cannot unregister a callback.
  let isScanning = true
  locator.start(config, report => {
    const fix = isScanning && toBeaconFix(provider, report)
    if (fix) updateBeaconData(fix)
  })
  return () => {
    isScanning = false
    locator.stop()
    updateBeaconData()
  }
}
