import { useUserInfo } from '../user/user-info-store'
import { useAppConstants } from './app-constants-store'

/** Server package, its version, app version and build in one line, as far as they are known. */
export function versionString(): string {
  const { packageName, version } = useUserInfo()
  const { appVersion, appBuild } = useAppConstants()
  return [packageName, ...[version, appVersion, appBuild].filter(Boolean)].join(' ')
}

/** The same for a support mail. */
export function versionInfo(): string {
  const { packageName, version } = useUserInfo()
  const { appVersion, appBuild } = useAppConstants()
  return `
Package: ${packageName} ${version} |
App Version: ${appVersion || 'N/A'} |
App Build: ${appBuild || 'N/A'}
`
}
