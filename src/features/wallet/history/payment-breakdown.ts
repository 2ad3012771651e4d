import { queryOptions } from '@tanstack/react-query'

import { rpc } from '#/backend'
import { readPaymentBreakdown, type PaymentBreakdownDimension } from '#/models/payment-breakdown'

/** How many payments there were and what they brought, over all time. Only administrators may ask. */
const paymentBreakdown = (name: string, dimension: PaymentBreakdownDimension) =>
  queryOptions({
    queryKey: [name],
    queryFn: async () =>
      readPaymentBreakdown(await rpc('get_payment_breakdown', { p_start: null, p_end: null, p_dimension: dimension })),
  })

export const platformPaymentBreakdownProvider = paymentBreakdown('platformPaymentBreakdownProvider', 'platform')
export const productPaymentBreakdownProvider = paymentBreakdown('productPaymentBreakdownProvider', 'product')
