import { defineStore } from 'pinia'
import { string } from 'valibot'
import { computed, reactive, ref, toRefs } from 'vue'
import { listOf, parseReply } from '../../base/parse-reply'
import type { TemperatureUnit, WhoamiReply } from '../../base/records/session'
import { RequestStatus } from '../../base/request-status'

/** Older servers write some names in camel case. */
type AnyWhoamiReply = Partial<WhoamiReply> & { temperatureUnit?: TemperatureUnit; packageName?: string }

const buildingNames = listOf(string())

/** The signed-in user's profile and access rights. */
export const useUserInfo = defineStore('userInfo', () => {
  const status = ref<RequestStatus>(RequestStatus.UNINITIALIZED)
  const user = reactive({
    temperatureUnit: 'F' as TemperatureUnit,
    packageName: '',
    version: '',
    name: '',
    firstName: '',
    lastName: '',
    email: '',
    organizationId: '',
    encryptedUserId: '',
    properties: {} as Readonly<Record<string, boolean>>,
    /** True selects the building server's search; null means not loaded yet; anything else selects the hosted index. */
    onPremSearch: null as boolean | null | undefined,
    locationDataTimeout: 10000 as number | undefined,
    oldWorkspaceShared: false,
    disableWebsockets: true,
    /** Whether the user has a password that they can change in the app. */
    hasUsablePassword: false,
    hasCorvelleAccess: false,
    /** Short names of the buildings for which the user may open the full or the basic console. */
    hasConsoleAccess: [] as readonly string[],
    hasBasicConsoleAccess: [] as readonly string[],
    hasConsoleAccessibleCustomerRole: false,
  })

  function replace(reply: AnyWhoamiReply) {
    Object.assign(user, {
      temperatureUnit: reply.temperatureUnit ?? reply.temperature_unit ?? 'F',
      packageName: reply.packageName ?? reply.package_name ?? '',
      version: reply.version ?? '',
      // Some companies do not provide user names.
      name: reply.name || reply.email || '',
      firstName: reply.first_name ?? '',
      lastName: reply.last_name ?? '',
      email: reply.email ?? '',
      organizationId: reply.organization_id ?? '',
      encryptedUserId: reply.encrypted_user_id ?? '',
      properties: reply.properties ?? {},
      onPremSearch: reply.on_prem_search,
      locationDataTimeout: reply.location_data_timeout,
      oldWorkspaceShared: Boolean(reply.workspace_shared),
      disableWebsockets: Boolean(reply.disable_websockets),
      hasUsablePassword: Boolean(reply.has_usable_password),
      hasCorvelleAccess: Boolean(reply.has_corvelle_access),
      hasConsoleAccess: parseReply(buildingNames, reply.has_console_access),
      hasBasicConsoleAccess: parseReply(buildingNames, reply.has_basic_console_access),
      hasConsoleAccessibleCustomerRole: Boolean(reply.is_console_accessible_customer_role),
    } satisfies typeof user)
    status.value = RequestStatus.RESPONDED
  }

  return {
    status,
    ...toRefs(user),
    convertToCelsius: computed(() => user.temperatureUnit === 'C'),
    hasOrganisation: computed(() => user.organizationId !== ''),
    replace,
    updateTemperatureUnit: (unit: TemperatureUnit) => (user.temperatureUnit = unit),
    updateProperty: (properties: Record<string, boolean>) => (user.properties = { ...user.properties, ...properties }),
  }
})
