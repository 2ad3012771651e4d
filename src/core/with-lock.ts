const lastRuns = new Map<string, Promise<unknown>>()

/** Runs what is asked for under one name one after the other, also across the tabs of a browser. */
export function withLock<Answer>(name: string, run: () => Promise<Answer>): Promise<Answer> {
  if (globalThis.navigator?.locks) return navigator.locks.request(name, run) as Promise<Answer>
  const turn = (lastRuns.get(name) ?? Promise.resolve()).then(run)
  lastRuns.set(
    name,
    turn.catch(() => undefined),
  )
  return turn
}
