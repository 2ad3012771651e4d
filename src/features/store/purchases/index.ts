import { billing } from '#/platform/billing'

import { showPurchaseOutcome } from '../show-purchase-outcome'
import { purchaseOwner } from './purchases'
import { reportPurchase } from './report-purchase'

/** The owner of this application's purchases. It is at work as soon as anybody knows of it. */
export const purchases = purchaseOwner({
  billing,
  report: reportPurchase,
  tell: (outcome) => void showPurchaseOutcome(outcome),
})
purchases.start()
