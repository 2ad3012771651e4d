import { breadcrumbsIntegration } from '@sentry/browser'
import {
  addBreadcrumb,
  browserTracingIntegration,
  captureException,
  captureMessage,
  getActiveSpan,
  getClient,
  init,
  setTags,
  type Breadcrumb,
  type Event,
} from '@sentry/capacitor'

import { Environment } from '#/platform/environment'

import { withoutPrivateTexts, withoutQuery } from './privacy'
import type { Report, Tags } from './report'

export interface ServiceOptions {
  readonly dsn: string
  readonly tracesSampleRate: number
}

/** The app handles uncaught errors itself, so the first two are not needed. The third one would record every tap. */
const removedIntegrations = new Set(['GlobalHandlers', 'BrowserApiErrors', 'Breadcrumbs'])

function cleanEvent<Sent extends Event>(event: Sent) {
  const { exception, message, request } = event
  return {
    ...event,
    extra: undefined,
    message: message && withoutPrivateTexts(message),
    exception: exception && {
      values: exception.values?.map((value) => ({ ...value, value: value.value && withoutPrivateTexts(value.value) })),
    },
    request: request && {
      url: withoutQuery(request.url ?? ''),
      headers: { 'User-Agent': request.headers?.['User-Agent'] ?? '' },
    },
  }
}

/** Only keeps breadcrumbs about screens, requests and ads, and removes query strings from their URLs. */
function cleanBreadcrumb({ data, ...crumb }: Breadcrumb): Breadcrumb | null {
  if (!['fetch', 'xhr', 'screen', 'ad.admob'].includes(crumb.category ?? '')) return null
  const clean = (value: unknown) => (typeof value === 'string' ? withoutQuery(value) : value)
  return { ...crumb, data: Object.fromEntries(Object.entries(data ?? {}).map(([key, value]) => [key, clean(value)])) }
}

/** Only measures requests. Navigation is reported by `showScreen`, because all screens have the same URL. */
const tracing = browserTracingIntegration({
  instrumentPageLoad: false,
  instrumentNavigation: false,
  enableLongTask: false,
  enableLongAnimationFrame: false,
  enableInp: false,
  linkPreviousTrace: 'off',
  // Some pages poll every second. The user only waits for their first requests.
  idleTimeout: 500,
  // Only the requests of a new screen, without our own files: on a low-end phone measuring costs as much as requesting.
  shouldCreateSpanForRequest: (url) => getActiveSpan() !== undefined && !url.includes('/assets/'),
})

/** The attributes of a measured request that are sent. */
const sentAttributes = new Set(['sentry.op', 'sentry.origin', 'http.response.status_code'])

/** Resolves when reports can be sent. On a phone native crashes are reported too. */
export const start = ({ dsn, tracesSampleRate }: ServiceOptions): Promise<void> =>
  new Promise((resolve) =>
    init({
      dsn,
      tracesSampleRate,
      // Our servers do not take part in tracing.
      tracePropagationTargets: [],
      environment: Environment.currentEnvironment,
      maxBreadcrumbs: 50,
      attachThreads: true,
      enhanceFetchErrorMessages: false,
      integrations: (integrations) => [
        ...integrations.filter(({ name }) => !removedIntegrations.has(name)),
        breadcrumbsIntegration({ console: false, dom: false, history: false, sentry: false }),
        tracing,
        // Reports that are sent earlier are lost.
        { name: 'Ready', afterAllSetup: () => resolve() },
      ],
      beforeSend: cleanEvent,
      beforeSendTransaction: cleanEvent,
      beforeSendSpan: (span) => ({
        ...span,
        description: span.description && withoutQuery(span.description),
        data: Object.fromEntries(Object.entries(span.data).filter(([key]) => sentAttributes.has(key))),
      }),
      beforeBreadcrumb: cleanBreadcrumb,
    }),
  )

export { addBreadcrumb, setTags }

export function showScreen(name: string): void {
  addBreadcrumb({ category: 'screen', message: name, level: 'info' })
  getClient()?.emit('startNavigationSpan', { name, op: 'navigation' })
}

/** Code can throw any value. Of an object the service would send all properties, which may be private. */
function asError(thrown: unknown): Error {
  if (thrown instanceof Error) return thrown
  return new Error(typeof thrown === 'string' ? thrown : `Not an error, but an ${typeof thrown} was thrown`)
}

/** Returns the status and the code of a backend error, without the response body. */
function responseTags(error: unknown): Tags {
  const { status, code } = (error ?? {}) as { readonly status?: unknown; readonly code?: unknown }
  if (typeof status !== 'number') return {}
  return { 'answer.status': String(status), ...(typeof code === 'string' && { 'answer.code': code }) }
}

export function send({ level, message, error, tags, contexts, fingerprint }: Report): void {
  const context = {
    level,
    tags: { ...responseTags(error), ...tags },
    contexts: contexts as Record<string, Record<string, unknown>>,
    ...(fingerprint && { fingerprint: [...fingerprint] }),
  }
  if (message === undefined) captureException(asError(error), context)
  else captureMessage(message, context)
}
