import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { UNTIL_SIGN_OUT } from '#/backend/query-client'
import { isJsonObject, type JsonObject } from '#/core/json'

/** A pack of star candy as we sell it. */
export interface Product {
  /** As people see it: "STAR100". */
  readonly id: string
  /** In US dollars, for a product that the phone's store does not know. */
  readonly price: string
  readonly starCandy: bigint
  readonly bonusStarCandy: bigint
  readonly description: JsonObject | null
}

/** An amount in whatever form the row has it; what is no whole number above zero gives nothing. */
export function readCandyAmount(value: unknown): bigint {
  const isExact = Number.isSafeInteger(value) || (typeof value === 'string' && /^\s*\+?\d+\s*$/.test(value))
  const amount = isExact ? BigInt(value as number | string) : 0n
  return amount > 0n ? amount : 0n
}

interface ProductRow {
  readonly id: string | number
  readonly price: string | number
  readonly star_candy: unknown
  readonly star_candy_bonus?: unknown
  /** The older name of the same. */
  readonly bonus_star_candy?: unknown
  readonly description: unknown
}

const readProduct = (row: ProductRow): Product => ({
  id: String(row.id),
  price: String(row.price),
  starCandy: readCandyAmount(row.star_candy),
  bonusStarCandy: readCandyAmount(row.star_candy_bonus ?? row.bonus_star_candy),
  description: isJsonObject(row.description) ? row.description : null,
})

async function fetchProducts(): Promise<readonly Product[]> {
  const rows = await query<ProductRow[]>((db) =>
    db.from('products').select('*').lt('start_at', 'now()').gt('end_at', 'now()').order('price'),
  )
  if (rows.length === 0) throw new Error('No products found')
  return parseRows(rows, readProduct)
}

/** What is for sale now, the cheapest first. */
export const serverProductsProvider = queryOptions({
  queryKey: ['serverProductsProvider'],
  queryFn: fetchProducts,
  gcTime: UNTIL_SIGN_OUT,
})
