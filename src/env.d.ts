/** For tools that do not read single-file components; `vue-tsc` knows each one's own type. */
declare module '*.vue' {
  const component: import('vue').Component
  export default component
}

interface ImportMetaEnv {
  readonly VITE_SERVER_URL?: string
  readonly VITE_STAGING_HOST?: string
  readonly VITE_FAQ_URL?: string
  readonly VITE_SUPPORT_EMAIL?: string
  readonly VITE_ANALYTICS_URL?: string
  readonly VITE_IDENTITY_PLATFORM?: string
  readonly VITE_CORPORATE_SITE_DOMAIN?: string
  /** "{appId}" stands for the company's application id. */
  readonly VITE_SEARCH_INDEX_URL?: string
  /** Short names with commas between them. */
  readonly VITE_HIGH_EFFICIENCY_BUILDINGS?: string
}
