import { Haptics } from '@capacitor/haptics'

/** The change alone would be silent. */
export async function selectionClick(): Promise<void> {
  await Haptics.selectionStart()
  await Haptics.selectionChanged()
  await Haptics.selectionEnd()
}
