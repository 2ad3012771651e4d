/*
 * Hands the text to Capacitor's clipboard plug-in as its `string` option.
 */
import { Clipboard } from '@capacitor/clipboard'

export const writeText = (text: string) => Clipboard.write({ string: text })
