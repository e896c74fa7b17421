import type { Id, Iso, Sec } from './common'

/** Response of `/whoami`: the signed-in user with their flags and settings. */
export interface WhoamiReply {
  email: string
  name: string
  first_name: string
  last_name: string
  /** The user id in all `/users/<id>/` URLs. */
  encrypted_user_id: Id
  email_suffix: string
  organization_id: Id
  properties: Record<string, boolean>
  temperature_unit: TemperatureUnit
  workspace_shared: boolean
  first_authenticated: Iso
  /** Seconds without input after which the session ends. */
  session_timeout?: number
  /** Milliseconds. */
  location_data_timeout?: number
  disable_websockets: boolean
  /** True: the server's own search; false or missing: the hosted index; null: no search. */
  on_prem_search: boolean | null
  algolia_app_id?: string
  algolia_token?: string
  algolia_master_index?: string
  algolia_token_valid_until?: Sec
  package_name: string
  version: string | null
  enable_tracking: boolean
  tracking_id: string
  auralo_raven_public_dsn?: string
  has_usable_password: boolean
  has_corvelle_access: boolean
  concierge_mailto: string
  /** Short names of buildings. */
  has_console_access: string[]
  has_basic_console_access: string[]
  is_console_accessible_customer_role: boolean
}

export type TemperatureUnit = 'C' | 'F'
