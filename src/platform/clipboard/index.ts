/*
 * Writes text through the native plug-in on phones, otherwise through `navigator.clipboard`.
 */
import { isNative } from '#/platform/runtime'

export const writeText = async (text: string): Promise<void> =>
  isNative() ? (await import('./phone')).writeText(text) : navigator.clipboard.writeText(text)
