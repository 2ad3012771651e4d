import { isAccountDeleted } from '#/backend'
import { logger } from '#/core/logger'
import { TimeoutError } from '#/core/timeout'
import { texts } from '#/l10n'
import { AdError } from '#/platform/adverts'
import { errorReporter } from '#/platform/error-reporter'
import { showSimpleDialog } from '#/ui/dialogs'

import { adOffers, networks, type Network } from '../station/networks'

/** Parts of the networks' error messages that only mean that there is no ad now. */
const noAdMessages = [
  'no fill',
  'nofill',
  'no ad available',
  'no ad to show',
  'inventory unavailable',
  'no ads available',
  'not_ready',
  'not ready',
  'network error',
  '광고 없음',
  '광고 없습니다',
  '광고가 없습니다',
  '광고 로드 실패',
  '광고 로드 시간 초과',
  'sdk is not connected',
  'server error with status code:-',
  '작업을 완료할 수 없습니다',
]
/** AdMob's error codes for the same: invalid request, network error, no fill. */
const noAdCodes = [1, 2, 3]

/** Whether the error only means that the network has no ad now. Such errors are not reported to the developers. */
export function isIgnorableAdError(network: Network, error: unknown): boolean {
  if (!(error instanceof AdError || error instanceof TimeoutError)) return false
  const isAdMobLoad = network === 'admob' && error instanceof AdError && error.phase === 'load'
  if (isAdMobLoad && noAdCodes.includes(error.code ?? 0)) return true
  const message = error.message.toLowerCase()
  return noAdMessages.some((text) => message.includes(text))
}

const messages = { start: 'adInitializationFailed', load: 'loadAdFailed', show: 'showAdFailed' } as const

/** Shows the user why there is no ad. Reports the error to the developers, unless the network only has no ad now. */
export async function showAdFailure(network: Network, error: unknown): Promise<void> {
  const t = texts()
  const { label, adUnit } = networks[network]
  const phase = error instanceof AdError ? error.phase : 'load'
  const isIgnorable = isIgnorableAdError(network, error)
  logger.error(`[${label}] Showing an ad or missions failed`, error)
  // Pangle needs the claim to load an ad, so a rejected claim counts as a failed request.
  if (error instanceof Error && (error instanceof AdError || network === 'pangle') && !isIgnorable) {
    const tags = {
      platform: label,
      ad_type: phase === 'show' ? 'show' : 'load',
      ad_id: adUnit() ?? 'unknown',
      error_message: error.message,
      error_type: error.name,
      error_string: String(error),
    }
    void errorReporter.captureException(error, { tags })
  }
  if (isIgnorable && phase === 'load') {
    // Another network may have an ad.
    if (adOffers().length > 1) await showSimpleDialog({ content: t.adUnavailable })
    else await showSimpleDialog({ title: t.allAdsUsedUp, content: t.allAdsUsedUpExplanation })
  } else {
    await showSimpleDialog({ type: 'error', content: isAccountDeleted(error) ? t.withdrawnMember : t[messages[phase]] })
  }
}
