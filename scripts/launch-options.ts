/** Chromium takes only the last `--disable-features`, so this list replaces Playwright's own. */
const disabledFeatures = [
  // Every browser context would render these popups of the address bar, which takes longer than loading the app.
  'WebUIOmniboxPopup',
  'WebUIOmniboxAimPopup',
  // Playwright relies on these being off.
  'AvoidCorsURLLoaderRestartOnRedirect',
  'AvoidUnnecessaryBeforeUnloadCheckSync',
  'DestroyProfileOnBrowserClose',
  'HttpsFirstBalancedModeAutoEnable',
  'HttpsUpgrades',
  'PaintHolding',
  'ThirdPartyStoragePartitioning',
  // These would contact outside services.
  'AimEnabled',
  'LensOverlay',
  'MediaRouter',
  'NetworkTimeServiceQuerying',
  'OptimizationHints',
  'PreconnectToSearch',
]

/** How tests, screenshots and benchmarks start Chromium. The npm scripts put its path into CHROMIUM. */
export const launchOptions = {
  executablePath: process.env.CHROMIUM!,
  args: [`--disable-features=${disabledFeatures.join(',')}`],
}
