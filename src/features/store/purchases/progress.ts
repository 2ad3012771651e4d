import { create } from 'zustand'

/** In milliseconds. */
export const FIVE_MINUTES = 300_000
export const WEEK = 7 * 86_400_000

/** Compares the difference only: if the clock was set back, nothing takes longer. */
export const isWithin = (limit: number, time: number): boolean => Math.abs(Date.now() - time) < limit

/** From the tap on: checking and confirming, payment sheet open, waiting for the result. */
type PurchasePhase = 'asked' | 'paying' | 'settling'

interface PurchaseProgress {
  /** False while the store page waits for what was paid before. */
  readonly isReady: boolean
  /** By `productKey`. */
  readonly phases: Readonly<Record<string, PurchasePhase | undefined>>
}

export const purchaseProgressProvider = create<PurchaseProgress>(() => ({ isReady: true, phases: {} }))

/** Whether the payment sheet is open or has just closed, so that a cover blocks the screen. */
export const isPaying = ({ phases }: PurchaseProgress): boolean => Object.values(phases).includes('paying')

/** The server's "STAR100" is the store's "star100". */
export const productKey = (id: string): string => id.trim().toLowerCase()

export const phaseOf = (product: string): PurchasePhase | undefined =>
  purchaseProgressProvider.getState().phases[product]

/** Without a phase the product can be bought. */
export const setPhase = (product: string, phase?: PurchasePhase): void =>
  purchaseProgressProvider.setState(({ phases }) => ({ phases: { ...phases, [product]: phase } }))

export const setReady = (isReady: boolean): void => purchaseProgressProvider.setState({ isReady })
