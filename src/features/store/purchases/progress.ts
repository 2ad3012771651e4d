import { create } from 'zustand'

/** How long the person waits at most for the catching up, and then for the payment. */
export const PURCHASE_TIMEOUT = 90_000

/** How long a product rests at most while its payment is open, and the catching up on return. */
export const COOLDOWN = 300_000

/** By the difference alone: with the clock set back three hours nothing takes three hours. */
export const isWithinCooldown = (time: number | undefined): boolean =>
  time !== undefined && Math.abs(Date.now() - time) < COOLDOWN

/** A product from the tap on: asked about, being paid in the store's sheet, or waiting for what became of that. */
type PurchasePhase = 'asked' | 'paying' | 'settling'

interface PurchaseProgress {
  /** False while the store that has just been opened does not know yet what was paid before. */
  readonly isReady: boolean
  /** By `canonicalProductKey`. */
  readonly phases: Readonly<Record<string, PurchasePhase | undefined>>
}

export const purchaseProgressProvider = create<PurchaseProgress>(() => ({ isReady: true, phases: {} }))

/** Whether the payment sheet is open, or has just closed: nothing else can be done meanwhile. */
export const isPaying = ({ phases }: PurchaseProgress): boolean => Object.values(phases).includes('paying')

/** One product, however its id is written: the server's "STAR100" is the store's "star100". */
export const canonicalProductKey = (id: string): string => id.trim().toUpperCase()

export const phaseOf = (key: string): PurchasePhase | undefined => purchaseProgressProvider.getState().phases[key]

/** Without a phase nobody buys the product any more. */
export const setPhase = (key: string, phase?: PurchasePhase): void =>
  purchaseProgressProvider.setState(({ phases }) => ({ phases: { ...phases, [key]: phase } }))

export const setReady = (isReady: boolean): void => purchaseProgressProvider.setState({ isReady })
