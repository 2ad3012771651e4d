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

/** To what the first two listen, the application listens itself; the third one takes a note of every tap. */
const replaced = new Set(['GlobalHandlers', 'BrowserApiErrors', 'Breadcrumbs'])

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

/** Of what happened before, only where the person was, which addresses gave which answer and how adverts went. */
function cleanBreadcrumb({ data, ...crumb }: Breadcrumb): Breadcrumb | null {
  if (!['fetch', 'xhr', 'screen', 'ad.admob'].includes(crumb.category ?? '')) return null
  const clean = (value: unknown) => (typeof value === 'string' ? withoutQuery(value) : value)
  return { ...crumb, data: Object.fromEntries(Object.entries(data ?? {}).map(([key, value]) => [key, clean(value)])) }
}

/** Measures requests, and only those. The screens are ours to name: their addresses are all the same. */
const tracing = browserTracingIntegration({
  instrumentPageLoad: false,
  instrumentNavigation: false,
  enableLongTask: false,
  enableLongAnimationFrame: false,
  enableInp: false,
  linkPreviousTrace: 'off',
  // Some pages ask for something new each second; what they ask for first is what the person waits for.
  idleTimeout: 500,
  // Only what a new screen waits for, and not our own files: measuring costs a cheap phone as much as asking.
  shouldCreateSpanForRequest: (address) => getActiveSpan() !== undefined && !address.includes('/assets/'),
})

/** What a measurement says of a request beside its address. */
const measured = new Set(['sentry.op', 'sentry.origin', 'http.response.status_code'])

/** Starts the service; from then on a phone also reports what breaks outside of our code. */
export const start = ({ dsn, tracesSampleRate }: ServiceOptions): Promise<void> =>
  new Promise((resolve) =>
    init({
      dsn,
      tracesSampleRate,
      // No server of ours follows a measurement.
      tracePropagationTargets: [],
      environment: Environment.currentEnvironment,
      maxBreadcrumbs: 50,
      attachThreads: true,
      enhanceFetchErrorMessages: false,
      integrations: (integrations) => [
        ...integrations.filter(({ name }) => !replaced.has(name)),
        breadcrumbsIntegration({ console: false, dom: false, history: false, sentry: false }),
        tracing,
        // Whatever is reported before this is lost.
        { name: 'Ready', afterAllSetup: () => resolve() },
      ],
      beforeSend: cleanEvent,
      beforeSendTransaction: cleanEvent,
      beforeSendSpan: (span) => ({
        ...span,
        description: span.description && withoutQuery(span.description),
        data: Object.fromEntries(Object.entries(span.data).filter(([key]) => measured.has(key))),
      }),
      beforeBreadcrumb: cleanBreadcrumb,
    }),
  )

export { addBreadcrumb, setTags }

export function showScreen(name: string): void {
  addBreadcrumb({ category: 'screen', message: name, level: 'info' })
  getClient()?.emit('startNavigationSpan', { name, op: 'navigation' })
}

/** Anything can be thrown, and of an object the service would send all that is in it. */
function asError(thrown: unknown): Error {
  if (thrown instanceof Error) return thrown
  return new Error(typeof thrown === 'string' ? thrown : `Not an error, but an ${typeof thrown} was thrown`)
}

/** The answer of the backend in which an error lies, without its content. */
function answerIn(error: unknown): Tags {
  const { status, code } = (error ?? {}) as { readonly status?: unknown; readonly code?: unknown }
  if (typeof status !== 'number') return {}
  return { 'answer.status': String(status), ...(typeof code === 'string' && { 'answer.code': code }) }
}

export function send({ level, message, error, tags, contexts, fingerprint }: Report): void {
  const context = {
    level,
    tags: { ...answerIn(error), ...tags },
    contexts: contexts as Record<string, Record<string, unknown>>,
    ...(fingerprint && { fingerprint: [...fingerprint] }),
  }
  if (message === undefined) captureException(asError(error), context)
  else captureMessage(message, context)
}
