import { Badge } from '@capawesome/capacitor-badge'

let support: Promise<boolean> | undefined

/** Cached, because the launcher does not change while the app runs. */
const isSupported = (): Promise<boolean> => {
  support ??= Badge.isSupported().then((result) => result.isSupported)
  return support
}

export async function showBadge(count: number): Promise<void> {
  if (!(await isSupported())) return
  await (count > 0 ? Badge.set({ count }) : Badge.clear())
}
