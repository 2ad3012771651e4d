import { queryOptions } from '@tanstack/react-query'

import { rpc } from '#/backend'
import { readPaymentBreakdown, type PaymentBreakdownDimension } from '#/models/payment-breakdown'

/** The number of payments and the revenue since the start. Forbidden for users who are not admins. */
const paymentBreakdown = (name: string, dimension: PaymentBreakdownDimension) =>
  queryOptions({
    queryKey: [name],
    queryFn: async () =>
      readPaymentBreakdown(await rpc('get_payment_breakdown', { p_start: null, p_end: null, p_dimension: dimension })),
  })

export const platformPaymentBreakdownProvider = paymentBreakdown('platformPaymentBreakdownProvider', 'platform')
export const productPaymentBreakdownProvider = paymentBreakdown('productPaymentBreakdownProvider', 'product')
