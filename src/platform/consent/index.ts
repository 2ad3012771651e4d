import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { isNative } from '#/platform/runtime'

import type { Consent, ConsentForm } from './consent-form'

/** In milliseconds. */
const TIMEOUT = 5_000

/** Asks for consent to personalised ads where the law requires it. Only ads depend on it. */
export function consentService(open: () => Promise<ConsentForm>) {
  let request: Promise<Consent> | undefined

  async function requestConsent(): Promise<Consent> {
    const form = await open()
    const state = await withTimeout(TIMEOUT, form.state(), 'Fetching the state of the consent timed out')
    // No timeout: the user may take any time.
    return state.isFormDue ? form.show() : state
  }

  /** Concurrent calls share one request. Later calls repeat it until ads are allowed. */
  async function requestOnce(): Promise<Consent> {
    const own = (request ??= requestConsent())
    let isAllowed = false
    try {
      const consent = await own
      isAllowed = consent.canRequestAds
      return consent
    } finally {
      if (!isAllowed && request === own) request = undefined
    }
  }

  const once = ignoreWhileRunning()
  return {
    /** No ad may be requested before this resolves to true. Shows the form if it is due. Never rejects. */
    async canRequestAds(): Promise<boolean> {
      try {
        return (await requestOnce()).canRequestAds
      } catch (error) {
        logger.error('Requesting the consent to ads failed', error)
        return false
      }
    },
    /** For admins: deletes the choice and asks again. */
    async resetAndReinitialize(): Promise<'success' | 'inProgress' | 'failure'> {
      const result = await once(async () => {
        await open()
          .then((form) => withTimeout(TIMEOUT, form.reset(), 'Deleting the consent timed out'))
          .catch((error: unknown) => logger.error('Deleting the consent failed', error))
        request = undefined
        return requestOnce().then(
          () => 'success' as const,
          () => 'failure' as const,
        )
      })
      return result || 'inProgress'
    },
  }
}

export const ConsentService = consentService(
  async () => (isNative() ? await import('./phone') : await import('./browser')).form,
)
