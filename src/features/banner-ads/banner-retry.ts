import { logger } from '#/core/logger'

const MAX_RETRIES = 5
/** In milliseconds, multiplied by the number of the retry. */
const RETRY_DELAY = 5_000

/**
 * Shows a banner and retries with back-off if none loads. `show` resolves to a function that removes the banner. Returns a
 * function that removes it and cancels the retries.
 */
export function showBannerWithRetry(
  show: () => Promise<() => void>,
  onLoading: (isLoading: boolean) => void,
): () => void {
  let isWanted = true
  let stop = () => {}
  const load = async (retries: number) => {
    onLoading(true)
    try {
      stop = await show()
      if (!isWanted) stop()
    } catch (error) {
      logger.error('Banner ad failed to load', error)
      if (!isWanted || retries === MAX_RETRIES) return
      const timer = setTimeout(() => void load(retries + 1), (retries + 1) * RETRY_DELAY)
      stop = () => clearTimeout(timer)
    } finally {
      onLoading(false)
    }
  }
  void load(0)
  return () => {
    isWanted = false
    stop()
  }
}
