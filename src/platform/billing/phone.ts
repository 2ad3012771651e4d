import { App } from '@capacitor/app'
import { registerPlugin } from '@capacitor/core'
import type { PurchasePluginPlugin } from 'capacitor-plugin-cdv-purchase'

import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import type { Billing, StoreProduct, StorePurchase } from './billing'

// Only the native part of the package. Its JavaScript would manage the purchases itself.
const plugin = registerPlugin<PurchasePluginPlugin>('PurchasePlugin')

/** In milliseconds. After some failures the plug-in never settles a call. */
const TIMEOUT = 10_000

interface NativeOffer {
  readonly formatted_price: string
  readonly price_amount_micros: number
  readonly price_currency_code: string
  readonly offer_token?: string
}

/** A product without a discount has its price itself. One with discounts has a list of offers. */
type NativeProduct = { readonly productId: string } & (NativeOffer | { readonly offers: readonly NativeOffer[] })

interface NativePurchase {
  readonly purchaseToken: string
  readonly orderId?: string
  readonly productIds: readonly [string]
  readonly accountId?: string | null
  readonly getPurchaseState: number
}
interface NativePurchases {
  readonly purchases: readonly NativePurchase[]
}

/** By Google Play's number. Purchases in the unspecified state (0) are ignored. */
const states: Readonly<Record<number, StorePurchase['state']>> = { 1: 'paid', 2: 'pending' }

const toPurchases = ({ purchases }: NativePurchases): readonly StorePurchase[] =>
  purchases.flatMap(({ purchaseToken, orderId, productIds, accountId, getPurchaseState }) => {
    const state = states[getPurchaseState]
    if (!state) return []
    return {
      receipt: purchaseToken,
      productId: productIds[0],
      state,
      ...(orderId && { orderId }),
      ...(accountId && { owner: accountId }),
    }
  })

const cheaper = (one: NativeOffer, other: NativeOffer) =>
  other.price_amount_micros < one.price_amount_micros ? other : one

function toProduct(product: NativeProduct): StoreProduct {
  const best = 'offers' in product ? product.offers.reduce(cheaper) : product
  return {
    id: product.productId,
    price: best.formatted_price,
    rawPrice: best.price_amount_micros / 1_000_000,
    currencyCode: best.price_currency_code,
    ...(best.offer_token && { offer: best.offer_token }),
  }
}

let connection: Promise<void> | undefined

/** Connects to Google Play once. After a failure the next call tries again. */
function connect(): Promise<void> {
  connection ??= withTimeout(TIMEOUT, plugin.init(), 'Connecting to Google Play timed out').catch((error: unknown) => {
    connection = undefined
    throw error
  })
  return connection
}

let lastConsumption: Promise<unknown> = Promise.resolve()

/**
 * Consumes the purchase, so that the product can be bought again. If that fails, acknowledges it at least: Google Play
 * refunds purchases that are not acknowledged.
 */
async function consume(purchaseToken: string): Promise<boolean> {
  try {
    await withTimeout(TIMEOUT, plugin.consumePurchase({ purchaseToken }), 'Consuming the purchase timed out')
    return true
  } catch (error) {
    logger.warning('Consuming a purchase failed, acknowledging it instead', error)
  }
  try {
    const acknowledgement = plugin.acknowledgePurchase({ purchaseToken })
    await withTimeout(TIMEOUT, acknowledgement, 'Acknowledging the purchase timed out')
    return false
  } catch (error) {
    // The purchase was consumed before. Only `acknowledgePurchase` reports that by name, `consumePurchase` does not.
    if (String(error).includes('ITEM_NOT_OWNED')) return true
    throw error
  }
}

/** Errors that Google Play reports before it takes any money. */
const errorsBeforePayment =
  /BILLING_UNAVAILABLE|DEVELOPER_ERROR|FEATURE_NOT_SUPPORTED|ITEM_UNAVAILABLE|ITEM_ALREADY_OWNED/

export const billing: Billing = {
  async products(ids) {
    await connect()
    const request = plugin.getAvailableProducts({ inAppSkus: [...ids], subsSkus: [] })
    const { products } = await withTimeout(TIMEOUT, request, 'Fetching the products from Google Play timed out')
    return (products as NativeProduct[]).map(toProduct)
  },
  async unconsumedPurchases() {
    await connect()
    // `getPurchases` resolves to nothing. The list comes as an event, or never if Google Play fails.
    let resolveList: ((purchases: NativePurchases) => void) | undefined
    const list = new Promise<NativePurchases>((resolve) => (resolveList = resolve))
    const listener = await plugin.addListener('setPurchases', (purchases: NativePurchases) => resolveList?.(purchases))
    try {
      await plugin.getPurchases()
      return toPurchases(await withTimeout(TIMEOUT, list, 'Fetching the purchases from Google Play timed out'))
    } finally {
      void listener.remove()
    }
  },
  async openSheet({ id, offer }, owner) {
    try {
      await connect()
      await plugin.buy({ productId: id, additionalData: { accountId: owner, offerToken: offer } })
      return undefined
    } catch (error) {
      if (String(error).includes('USER_CANCELED')) return 'cancelled'
      // An error without a code means that the sheet has not opened.
      if ((error as { readonly code?: string }).code && !errorsBeforePayment.test(String(error))) throw error
      logger.error('Google Play rejected a purchase before the payment', error)
      return 'failed'
    }
  },
  consume(receipt) {
    // Sequentially: the plug-in keeps only one call, and a second one would leave the first pending for ever.
    const consumption = lastConsumption.then(() => consume(receipt))
    lastConsumption = consumption.catch(() => undefined)
    return consumption
  },
  onPurchase(listener) {
    void plugin.addListener('purchasesUpdated', (purchases: NativePurchases) => {
      for (const purchase of toPurchases(purchases)) listener(purchase)
    })
  },
  onReturn(listener) {
    // `visibilitychange` may not fire, because the sheet can leave the page visible.
    void App.addListener('resume', listener)
  },
}
