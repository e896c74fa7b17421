import {
  BrowserClient,
  breadcrumbsIntegration,
  captureException,
  dedupeIntegration,
  defaultStackParser,
  eventFiltersIntegration,
  getCurrentScope,
  globalHandlersIntegration,
  linkedErrorsIntegration,
  makeFetchTransport,
  setCurrentClient,
} from '@sentry/browser'
import { redactMessage, redactUrl } from '../../base/redact-url'

/** The user and version details that are attached to every error report. */
export interface ReportContext {
  user: Record<string, string>
  extra: Record<string, string>
  release: string
}

/** The keys of breadcrumb data that hold URLs. */
const URL_KEYS = ['url', 'from', 'to']

/** This module is a separate chunk, loaded after the first screen and only if a DSN is configured. */
export function startErrorReports(dsn: string) {
  const client = new BrowserClient({
    dsn,
    transport: makeFetchTransport,
    stackParser: defaultStackParser,
    integrations: [
      eventFiltersIntegration(),
      globalHandlersIntegration({ onerror: true, onunhandledrejection: false }),
      // For privacy, clicks and key presses are not recorded.
      breadcrumbsIntegration({ dom: false }),
      linkedErrorsIntegration(),
      dedupeIntegration(),
    ],
    beforeBreadcrumb(crumb) {
      for (const name of URL_KEYS) {
        const address: unknown = crumb.data?.[name]
        if (typeof address === 'string') crumb.data![name] = redactUrl(address)
      }
      return crumb
    },
    beforeSend(event, { originalException }) {
      // Events without an error are warnings of the browser, such as "ResizeObserver loop completed".
      if (!originalException) return null
      for (const error of event.exception?.values ?? []) error.value = redactMessage(error.value ?? '')
      return event
    },
  })
  setCurrentClient(client)
  client.init()
  return {
    captureException: (error: unknown) => void captureException(error),
    setContext({ user, extra, release }: ReportContext) {
      client.getOptions().release = release
      getCurrentScope().setUser(user).setExtras(extra)
    },
  }
}

export type ErrorClient = ReturnType<typeof startErrorReports>
