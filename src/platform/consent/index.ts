import { ignoreWhileRunning } from '#/core/ignore-while-running'
import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'
import { isNative } from '#/platform/runtime'

import type { Consent, ConsentForm } from './consent-form'

const timeLimit = 5_000

/** Whether adverts may know the person, asked where the law wants that. Nothing but adverts depends on it. */
export function consentService(open: () => Promise<ConsentForm>) {
  let settled: Promise<Consent> | undefined

  async function ask(): Promise<Consent> {
    const form = await open()
    const known = await withTimeout(timeLimit, form.state(), 'Whether to ask for consent was not known in time')
    // The person may take as long as they like.
    return known.isFormDue ? form.show() : known
  }

  /** Everybody who asks joins the one that runs; as long as no adverts are allowed, the next one asks anew. */
  async function settle(): Promise<Consent> {
    const mine = (settled ??= ask())
    let isAllowed = false
    try {
      const consent = await mine
      isAllowed = consent.canRequestAds
      return consent
    } finally {
      if (!isAllowed && settled === mine) settled = undefined
    }
  }

  const once = ignoreWhileRunning()
  return {
    /** Until this has answered true, no advert starts. Where it is due, the form shows. */
    async canRequestAds(): Promise<boolean> {
      try {
        return (await settle()).canRequestAds
      } catch (error) {
        logger.error('The consent to adverts is not settled', error)
        return false
      }
    },
    /** For administrators: forgets what was said and asks again. */
    async resetAndReinitialize(): Promise<'success' | 'inProgress' | 'failure'> {
      const result = await once(async () => {
        await open()
          .then((form) => withTimeout(timeLimit, form.reset(), 'The consent was not forgotten in time'))
          .catch((error: unknown) => logger.error('The consent could not be forgotten', error))
        settled = undefined
        return settle().then(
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
