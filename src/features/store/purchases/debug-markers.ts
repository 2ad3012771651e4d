import { logger } from '#/core/logger'
import { globalStorage } from '#/platform/preferences'

import type { Purchase } from './purchase'

type Buyer = Pick<Purchase, 'user' | 'product'>

/** The last steps of a purchase. Nothing reads these entries: they are for developers who look into a phone. */
const markers = {
  tapped: 'last_purchase_attempt_',
  sheetOpened: 'authentication_start_',
  leftOpen: 'background_purchase_',
} as const

const keyOf = (prefix: string, { user, product }: Buyer) => `${prefix}${product.toUpperCase()}_${user}`

const warn = (error: unknown) => logger.warning('A debug marker of a purchase could not be changed', error)

export function saveDebugMarker(marker: keyof typeof markers, buyer: Buyer): void {
  globalStorage.saveData(keyOf(markers[marker], buyer), String(Date.now())).catch(warn)
}

export function removeDebugMarkers(buyer: Buyer): void {
  for (const prefix of Object.values(markers)) globalStorage.removeData(keyOf(prefix, buyer)).catch(warn)
}
