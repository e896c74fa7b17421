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

/** Who had the fault, and in which version of what. */
export interface ReportContext {
  user: Record<string, string>
  extra: Record<string, string>
  release: string
}

/** Breadcrumbs name addresses under these. */
const ADDRESSES = ['url', 'from', 'to']

/** A chunk of its own: it comes after the first screen, and only where somebody reads the reports. */
export function startErrorReports(dsn: string) {
  const client = new BrowserClient({
    dsn,
    transport: makeFetchTransport,
    stackParser: defaultStackParser,
    integrations: [
      eventFiltersIntegration(),
      globalHandlersIntegration(),
      // What was clicked or typed is nobody's business.
      breadcrumbsIntegration({ dom: false }),
      linkedErrorsIntegration(),
      dedupeIntegration(),
    ],
    beforeBreadcrumb(crumb) {
      for (const name of ADDRESSES) {
        const address: unknown = crumb.data?.[name]
        if (typeof address === 'string') crumb.data![name] = redactUrl(address)
      }
      return crumb
    },
    beforeSend(event) {
      for (const error of event.exception?.values ?? []) error.value = redactMessage(error.value ?? '')
      return event
    },
  })
  setCurrentClient(client)
  client.init()
  return {
    captureException: (error: unknown) => void captureException(error),
    describe({ user, extra, release }: ReportContext) {
      client.getOptions().release = release
      getCurrentScope().setUser(user).setExtras(extra)
    },
  }
}

export type ErrorClient = ReturnType<typeof startErrorReports>
