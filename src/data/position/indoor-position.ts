import { computed, shallowRef, watch } from 'vue'
import { createRequestGuard } from '../../base/request-guard'
import { once } from '../../base/utils/function-utils'
import { deepEqual } from '../../base/utils/object-utils'
import { campusId, fetchRelatedBuildings } from '../buildings/load-location-data'
import { useLocationData } from '../buildings/location-data-store'
import { useAppPermissions } from '../device/app-permissions-store'
import { CurrentFeature } from '../features/current-feature'
import { useCurrentBuilding } from '../place/current-building-store'
import { watchBluetoothSwitches, watchLocationSwitches } from './device-switches'
import { useIndoorPosition } from './indoor-position-store'
import { isKnownProvider, startScan, type BeaconConfig } from './locators'
import { passCameraGate, passLocationGate } from './permission-gates'

const isFeatureOn = () => CurrentFeature.get('indoorPosition').hasBuildingAccess()

/** Null if the user's building offers no positioning; undefined while that building's data is not loaded. */
function findBeaconConfig(): BeaconConfig | null | undefined {
  const { id } = useCurrentBuilding().own
  const locationData = useLocationData()
  if (!isFeatureOn()) return null
  if (!locationData.findBuilding(id)) return undefined
  const { provider, api_key: apiKey, location_id: locationId } = locationData.firstIndoorPositionSpaceConfig(id) ?? {}
  if (!isKnownProvider(provider) || !apiKey || typeof apiKey !== 'string') return null
  return { provider, apiKey, ...(provider === 'INFSOFT' && { locationId }) }
}

/** Runs the positioning SDK of the user's building while location access is granted and switched on. */
export class IndoorPosition {
  /** The configuration to scan with. Set only after its permission prompts are done. */
  readonly #beaconConfig = shallowRef<BeaconConfig>()
  readonly #beginChange = createRequestGuard()
  readonly #passLocationGate = once(passLocationGate)
  readonly #passCameraGate = once(passCameraGate)
  // Started late, because iOS shows its Bluetooth dialog at the first request.
  readonly #watchBluetooth = once(watchBluetoothSwitches)

  /** Call it once. */
  async initialize(): Promise<void> {
    await watchLocationSwitches()
    const permissions = useAppPermissions()
    const mayScan = () => permissions.hasLocationPermissions && permissions.isLocationPermissionEnabled
    // Returns the previous object while the configuration is unchanged, so that a running scan is not restarted.
    const offered = computed<BeaconConfig | null | undefined>(previous => {
      const config = findBeaconConfig()
      return config === undefined || deepEqual(config, previous) ? previous : config
    })

    // A building may inherit its campus's configuration, and the device may be in any building of the campus.
    watch(
      () => isFeatureOn() && campusId(),
      campus => campus && fetchRelatedBuildings().catch(console.warn),
      { immediate: true },
    )
    watch(offered, config => config !== undefined && this.#changeConfig(config), { immediate: true })
    watch(
      () => mayScan() && this.#beaconConfig.value,
      (config, _, onCleanup) => config && onCleanup(startScan(config)),
      { immediate: true },
    )
  }

  async #changeConfig(config: BeaconConfig | null) {
    const isNewest = this.#beginChange()
    const store = useIndoorPosition()
    this.#beaconConfig.value = undefined
    store.isBeaconsAvailable = config !== null
    if (!config) return
    store.provider = config.provider
    await this.#passLocationGate()
    if (isNewest() && config.provider === 'SIGNIFY') await this.#passCameraGate()
    if (!isNewest()) return
    this.#watchBluetooth()
    this.#beaconConfig.value = config
  }
}
