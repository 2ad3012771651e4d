/*
 * Picks the updater on each call, and imports only the chosen module.
 */
import { isNative } from '#/platform/runtime'

import type { Updater } from './updater'

export type { Patch } from './updater'

export const updater = async (): Promise<Updater> =>
  (isNative() ? await import('./phone') : await import('./browser')).updater
