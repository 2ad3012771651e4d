import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { UNTIL_SIGN_OUT } from '#/backend/query-client'
import { isJsonObject, type JsonObject } from '#/core/json'

/** A pack of star candy in our own backend. The app store has its price: see `StoreProduct`. */
export interface Product {
  /** In upper case, as users see it: "STAR100". */
  readonly id: string
  /** In US dollars. Only shown if the app store does not have the product. */
  readonly price: string
  readonly starCandy: bigint
  readonly bonusStarCandy: bigint
  readonly description: JsonObject | null
}

/** Parses a number or a numeric string. Returns 0 for anything that is not a positive whole number. */
export function parseCandyAmount(value: unknown): bigint {
  const isExact = Number.isSafeInteger(value) || (typeof value === 'string' && /^\s*\+?\d+\s*$/.test(value))
  const amount = isExact ? BigInt(value as number | string) : 0n
  return amount > 0n ? amount : 0n
}

interface ProductRow {
  readonly id: string | number
  readonly price: string | number
  readonly star_candy: unknown
  readonly star_candy_bonus?: unknown
  /** The old name of `star_candy_bonus`. */
  readonly bonus_star_candy?: unknown
  readonly description: unknown
}

const parseProduct = (row: ProductRow): Product => ({
  id: String(row.id),
  price: String(row.price),
  starCandy: parseCandyAmount(row.star_candy),
  bonusStarCandy: parseCandyAmount(row.star_candy_bonus ?? row.bonus_star_candy),
  description: isJsonObject(row.description) ? row.description : null,
})

async function fetchProducts(): Promise<readonly Product[]> {
  const rows = await query<ProductRow[]>((db) =>
    db.from('products').select('*').lt('start_at', 'now()').gt('end_at', 'now()').order('price'),
  )
  if (rows.length === 0) throw new Error('No products found')
  return parseRows(rows, parseProduct)
}

/** The products that are for sale now, sorted by price. */
export const serverProductsProvider = queryOptions({
  queryKey: ['serverProductsProvider'],
  queryFn: fetchProducts,
  gcTime: UNTIL_SIGN_OUT,
})
