import { pause } from '#/core/pause'
import { prefetchHome } from '#/features/vote/home/HomePage'

/** Longer than a good connection needs, shorter than anybody notices. */
const TIMEOUT = 300

let reading: Promise<unknown> | undefined

/** Asks for what the home shows as soon as it is known who asks, before the splash is drawn. */
export const startHomePrefetch = (): Promise<unknown> => (reading ??= prefetchHome())

/** A home that has its content from the start is drawn once in place of once for every part that arrives. */
export const waitForHome = (): Promise<unknown> => Promise.race([startHomePrefetch(), pause(TIMEOUT)])
