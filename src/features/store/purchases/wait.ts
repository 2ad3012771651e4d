import type { PurchaseOutcome } from './outcome'
import type { Knowledge } from './settling'

/** Somebody who has confirmed a purchase and waits for what becomes of it. */
export interface Wait {
  readonly userId: string
  /** By `canonicalProductKey`. */
  readonly product: string
  /** What was known of every receipt before. */
  readonly known: ReadonlyMap<string, Knowledge>
  /** "back" from the sheet; "paid" once the store has told of a purchase. */
  step: 'catchingUp' | 'sheetOpen' | 'back' | 'paid' | 'over'
  /** Only the first answer counts. */
  readonly end: (outcome: PurchaseOutcome) => void
}

/** Runs what ends the wait sooner or later; answers how it ended. */
export const waitFor = (
  { userId, product, known }: Pick<Wait, 'userId' | 'product' | 'known'>,
  run: (wait: Wait) => void,
): Promise<PurchaseOutcome> =>
  new Promise((resolve) => {
    const wait: Wait = {
      userId,
      product,
      known: new Map(known),
      step: 'catchingUp',
      end(outcome) {
        wait.step = 'over'
        resolve(outcome)
      },
    }
    run(wait)
  })
