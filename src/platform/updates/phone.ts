/*
 * Translates between patch numbers and the bundle ids of the plug-in, which are the same numbers
 * as text: patch 4 is bundle "4". A null id stays null.
 */
import { LiveUpdate } from '@capawesome/capacitor-live-update'

import type { Updater } from './updater'

const numberOf = ({ bundleId }: { bundleId: string | null }) => (bundleId === null ? null : Number(bundleId))

export const updater: Updater = {
  current: async () => numberOf(await LiveUpdate.getCurrentBundle()),
  next: async () => numberOf(await LiveUpdate.getNextBundle()),
  async prepare({ number, url, signature }) {
    const bundleId = String(number)
    const [blocked, downloaded] = await Promise.all([LiveUpdate.getBlockedBundles(), LiveUpdate.getDownloadedBundles()])
    // Returns before `setNextBundle`, so the bundle that was selected earlier stays selected.
    if (blocked.bundleIds.includes(bundleId)) return
    if (!downloaded.bundleIds.includes(bundleId)) await LiveUpdate.downloadBundle({ bundleId, url, signature })
    await LiveUpdate.setNextBundle({ bundleId })
  },
  dropPatch: () => LiveUpdate.setNextBundle({ bundleId: null }),
  async confirmStart() {
    await LiveUpdate.ready()
  },
}
