import { logger } from '#/core/logger'

const maxRetries = 5
const retryDelay = 5_000

/**
 * Shows a banner, and tries again a few times when none comes, each time after a longer wait. `show` answers how to
 * take it away; the answer here ends everything.
 */
export function showBannerWithRetry(
  show: () => Promise<() => void>,
  onLoading: (isLoading: boolean) => void,
): () => void {
  let isWanted = true
  let end = () => {}
  const load = async (retries: number) => {
    onLoading(true)
    try {
      end = await show()
      if (!isWanted) end()
    } catch (error) {
      logger.error('Banner ad failed to load', error)
      if (!isWanted || retries === maxRetries) return
      const timer = setTimeout(() => void load(retries + 1), (retries + 1) * retryDelay)
      end = () => clearTimeout(timer)
    } finally {
      onLoading(false)
    }
  }
  void load(0)
  return () => {
    isWanted = false
    end()
  }
}
