import { App } from '@capacitor/app'
import { registerPlugin } from '@capacitor/core'
import type { PurchasePluginPlugin } from 'capacitor-plugin-cdv-purchase'

import { logger } from '#/core/logger'
import { withTimeout } from '#/core/timeout'

import type { Billing, StoreProduct, StorePurchase } from './billing'

// Only the package's native side: its script wants to run the purchases itself.
const plugin = registerPlugin<PurchasePluginPlugin>('PurchasePlugin')

/** After some failures the plug-in never answers. */
const timeout = 10_000

interface NativeOffer {
  readonly formatted_price: string
  readonly price_amount_micros: number
  readonly price_currency_code: string
  readonly offer_token?: string
}

/** The offer itself, unless there are several: one without and one with a discount. */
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

/** Not one that the store itself cannot place. */
const states: Readonly<Record<number, StorePurchase['state']>> = { 1: 'paid', 2: 'pending' }

const read = ({ purchases }: NativePurchases): readonly StorePurchase[] =>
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

/** Connects to the store, once; after a failure the next call tries again. */
function connect(): Promise<void> {
  connection ??= withTimeout(timeout, plugin.init(), 'The store did not answer').catch((error: unknown) => {
    connection = undefined
    throw error
  })
  return connection
}

let lastCompletion: Promise<unknown> = Promise.resolve()

/** A consumed product can be sold again. One that is only acknowledged is at least not paid back. */
async function consume(purchaseToken: string): Promise<boolean> {
  try {
    await withTimeout(timeout, plugin.consumePurchase({ purchaseToken }), 'The store did not consume the purchase')
    return true
  } catch (error) {
    logger.warning('A purchase is only acknowledged', error)
  }
  try {
    const acknowledged = plugin.acknowledgePurchase({ purchaseToken })
    await withTimeout(timeout, acknowledged, 'The store did not acknowledge the purchase')
    return false
  } catch (error) {
    // The store may go on listing what was used up before; only this answer names it.
    if (String(error).includes('ITEM_NOT_OWNED')) return true
    throw error
  }
}

/** What went wrong before any money was taken. */
const nothingSold = /BILLING_UNAVAILABLE|DEVELOPER_ERROR|FEATURE_NOT_SUPPORTED|ITEM_UNAVAILABLE|ITEM_ALREADY_OWNED/

export const billing: Billing = {
  async products(ids) {
    await connect()
    const answer = plugin.getAvailableProducts({ inAppSkus: [...ids], subsSkus: [] })
    const { products } = await withTimeout(timeout, answer, 'The store did not tell its products')
    return (products as NativeProduct[]).map(toProduct)
  },
  async unconsumedPurchases() {
    await connect()
    // The call itself answers nothing; the list comes as an event.
    let tell: ((purchases: NativePurchases) => void) | undefined
    const list = new Promise<NativePurchases>((resolve) => (tell = resolve))
    const listener = await plugin.addListener('setPurchases', (purchases: NativePurchases) => tell?.(purchases))
    try {
      await plugin.getPurchases()
      return read(await withTimeout(timeout, list, 'The store did not tell its purchases'))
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
      // Without a code the sheet has not opened.
      if ((error as { readonly code?: string }).code && !nothingSold.test(String(error))) throw error
      logger.error('The store did not sell a product', error)
      return 'failed'
    }
  },
  consume(receipt) {
    // A second call would swallow the answer to the first.
    const completion = lastCompletion.then(() => consume(receipt))
    lastCompletion = completion.catch(() => undefined)
    return completion
  },
  onPurchase(listener) {
    void plugin.addListener('purchasesUpdated', (purchases: NativePurchases) => {
      for (const purchase of read(purchases)) listener(purchase)
    })
  },
  onReturn(listener) {
    // The sheet may leave the page visible, so that a browser's own event says nothing.
    void App.addListener('resume', listener)
  },
}
