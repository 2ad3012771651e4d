import { Haptics } from '@capacitor/haptics'

/** `selectionChanged` has no effect without start and end. */
export async function selectionClick(): Promise<void> {
  await Haptics.selectionStart()
  await Haptics.selectionChanged()
  await Haptics.selectionEnd()
}
