import { Badge } from '@capawesome/capacitor-badge'

let support: Promise<boolean> | undefined

/** The launcher stays the same for as long as the application runs. */
const isSupported = (): Promise<boolean> => {
  support ??= Badge.isSupported().then((answer) => answer.isSupported)
  return support
}

export async function showBadge(count: number): Promise<void> {
  if (!(await isSupported())) return
  await (count > 0 ? Badge.set({ count }) : Badge.clear())
}
