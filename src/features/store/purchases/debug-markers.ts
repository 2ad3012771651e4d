import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

/** What was last known of a purchase. Nothing reads these entries: they are for whoever looks into a phone later. */
const markers = {
  tapped: 'last_purchase_attempt_',
  sheetOpened: 'authentication_start_',
  leftOpen: 'background_purchase_',
} as const

const warn = (error: unknown) => logger.warning('The trace of a purchase could not be kept', error)

export function saveDebugMarker(trace: keyof typeof markers, product: string, userId: string): void {
  globalStorage.saveData(`${markers[trace]}${product}_${userId}`, String(Date.now())).catch(warn)
}

export function removeDebugMarkers(product: string, userId: string): void {
  for (const name of Object.values(markers)) globalStorage.removeData(`${name}${product}_${userId}`).catch(warn)
}
