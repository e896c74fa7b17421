/** A fallback for tools that cannot parse single-file components. `vue-tsc` uses each component's real type. */
declare module '*.vue' {
  const component: import('vue').Component
  export default component
}

interface ImportMetaEnv {
  readonly VITE_SERVER_URL?: string
  readonly VITE_STAGING_HOST?: string
  readonly VITE_FAQ_URL?: string
  readonly VITE_DESK_HELP_URL?: string
  readonly VITE_ASSISTANT_URL?: string
  readonly VITE_EDGE_IOS_URL?: string
  readonly VITE_EDGE_ANDROID_URL?: string
  readonly VITE_SUPPORT_EMAIL?: string
  readonly VITE_ANALYTICS_URL?: string
  readonly VITE_IDENTITY_PLATFORM?: string
  readonly VITE_CORPORATE_SITE_DOMAIN?: string
  /** "{appId}" stands for the company's application id. */
  readonly VITE_SEARCH_INDEX_URL?: string
  /** Comma-separated short names of buildings. */
  readonly VITE_HIGH_EFFICIENCY_BUILDINGS?: string
}
