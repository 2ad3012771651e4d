import { generateKeyPairSync, sign, verify } from 'node:crypto'

/** What a receipt says, in the store's own words. */
export interface Order {
  readonly orderId: string
  readonly productId: string
  /** Whom the application named when the payment sheet opened. */
  readonly owner: string | null
  readonly price: number
  readonly currency: string
  readonly boughtAt: string
}

// Of this process alone: a world, and with it every receipt, ends with it.
const { privateKey, publicKey } = generateKeyPairSync('ed25519')

export function signReceipt(order: Order): string {
  const text = Buffer.from(JSON.stringify(order))
  return `${text.toString('base64url')}.${sign(null, text, privateKey).toString('base64url')}`
}

/** The order behind a receipt, or nothing when the store has never signed it. */
export function readReceipt(receipt: string): Order | undefined {
  const [text, signature] = receipt.split('.').map((part) => Buffer.from(part, 'base64url'))
  if (!text || !signature || !verify(null, text, publicKey, signature)) return undefined
  return JSON.parse(text.toString()) as Order
}
