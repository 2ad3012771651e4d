import { create } from 'zustand'

export interface Check {
  readonly owner: string
  /** Which reward, by `adRewardKey`. */
  readonly key: string
}

/** The rewards about which the server is being asked. */
export const adRewardRecoveryProvider = create<{ readonly checking: readonly Check[] }>(() => ({ checking: [] }))
