/*
 * Picks the analytics implementation for the platform and imports it only when first asked.
 */
import { isNative } from '#/platform/runtime'

import type { AnalyticsService } from './analytics-service'

export type { EventValue } from './analytics-service'

export const analytics = async (): Promise<AnalyticsService> =>
  (isNative() ? await import('./phone') : await import('./browser')).analytics
