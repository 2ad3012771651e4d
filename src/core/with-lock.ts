const lastRuns = new Map<string, Promise<unknown>>()

/**
 * Runs the calls under one name sequentially, across all tabs of a browser. Rejects with what `run` rejects with. Not
 * re-entrant: a nested call under the same name never starts.
 */
export function withLock<Result>(name: string, run: () => Promise<Result>): Promise<Result> {
  if (globalThis.navigator?.locks) return navigator.locks.request(name, run) as Promise<Result>
  // Pages served without HTTPS and unit tests have no Web Locks.
  const current = (lastRuns.get(name) ?? Promise.resolve()).then(run)
  lastRuns.set(
    name,
    current.catch(() => undefined),
  )
  return current
}
