import { pause } from '#/core/pause'
import { prefetchHome } from '#/features/vote/home/HomePage'

/** In milliseconds. Enough for a good connection, and too short to be noticed. */
const TIMEOUT = 300

let prefetch: Promise<unknown> | undefined

/** Fetches the data of the home page. Needs the session, which is part of the query keys. */
export const startHomePrefetch = (): Promise<unknown> => (prefetch ??= prefetchHome())

/** Waits for the data for a moment: with it the home page renders once, instead of again for each response. */
export const waitForHome = (): Promise<unknown> => Promise.race([startHomePrefetch(), pause(TIMEOUT)])
