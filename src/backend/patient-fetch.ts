import { logger } from '#/core/logger'

const pause = (milliseconds: number, signal: AbortSignal) =>
  new Promise<void>((resolve) => {
    setTimeout(resolve, milliseconds)
    signal.addEventListener('abort', () => resolve(), { once: true })
  })

/**
 * The sign-in client remembers a failed renewal for a minute and takes an overloaded server for a refusal. So it only
 * ever hears a verdict: until there is one, this waits and asks again, as long as the session lasts.
 */
export const patientFetch =
  (endOfSession: () => AbortSignal): typeof fetch =>
  async (input, init) => {
    if (!(input as string).includes('grant_type=refresh_token')) return fetch(input, init)
    const signal = endOfSession()
    for (let attempt = 1; !signal.aborted; attempt++) {
      try {
        const answer = await fetch(input, { ...init, signal })
        if (answer.status < 500 && answer.status !== 429) return answer
      } catch (error) {
        logger.debug('The session could not be renewed yet', error)
      }
      await pause(Math.min(250 * 2 ** attempt, 5_000), signal)
    }
    return Response.json({ msg: 'The session has ended' }, { status: 400 })
  }
