/** A random number generator: the same seed always gives the same sequence. */
export interface SeededRandom {
  next(): number
  /** Identifies the seed. */
  readonly id: string
  pick<T>(list: readonly T[]): T
  range(low: number, high: number): number
}

export function seededRandom(seed: string): SeededRandom {
  let a = 2166136261
  for (const c of seed) a = Math.imul(a ^ c.charCodeAt(0), 16777619)
  const next = () => {
    a = (a + 0x6d2b79f5) | 0
    let t = Math.imul(a ^ (a >>> 15), 1 | a)
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }
  next()
  return {
    next,
    id: (a >>> 0).toString(36),
    pick: (list) => list[Math.floor(next() * list.length)]!,
    range: (low, high) => low + next() * (high - low),
  }
}
