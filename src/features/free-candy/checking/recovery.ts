import { create } from 'zustand'

export interface Check {
  readonly owner: string
  /** The `adRewardKey` of the reward. */
  readonly key: string
}

/** The rewards whose status is being polled. */
export const adRewardRecoveryProvider = create<{ readonly checking: readonly Check[] }>(() => ({ checking: [] }))
