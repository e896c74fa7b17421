/*
 * Keeps the build, version and initial server address as refs that are empty strings until
 * `updateAppConstants` is called.
 */
import { defineStore } from 'pinia'
import { ref } from 'vue'
import { settings } from '../../base/settings'

interface AppConstants {
  appBuild?: string
  appVersion?: string
  initialServerURL?: string
}

/** Which release this is; known to the screens once the device is ready. */
export const useAppConstants = defineStore('appConstants', () => {
  const appBuild = ref('')
  const appVersion = ref('')
  const initialServerURL = ref('')

  // Replaces all three values together: a field missing from `constants` becomes an empty string
  // instead of keeping its earlier value.
  function updateAppConstants(constants: AppConstants) {
    appBuild.value = constants.appBuild ?? ''
    appVersion.value = constants.appVersion ?? ''
    initialServerURL.value = constants.initialServerURL ?? ''
  }

  return {
    appBuild,
    appVersion,
    initialServerURL,
    corporateSiteDomain: settings.corporateSiteDomain,
    updateAppConstants,
  }
})
