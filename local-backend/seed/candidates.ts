import type { Texts } from './texts'

/** An artist, or a group: then `artist` is 0. */
interface Candidate {
  readonly artist: number
  readonly group?: number
  readonly total: number | null
  readonly gone?: boolean
}

export interface SeededVote {
  readonly id: number
  readonly title: Texts
  readonly start: string
  readonly stop: string
  readonly candidates: readonly Candidate[]
  readonly category?: string
  readonly areas?: readonly string[]
  readonly partner?: string
  readonly visible?: string
  readonly deleted?: string
  readonly rewards?: readonly number[]
}

export const singer = (artist: number, total: number | null): Candidate => ({ artist, total })
export const team = (group: number, total: number | null): Candidate => ({ artist: 0, group, total })

/** Gives the artists totals that decrease like those of a popular vote. */
export const ranked = (ids: readonly number[], first: number): Candidate[] =>
  ids.map((id, at) => singer(id, Math.round(first / (1 + at * 0.47) ** 1.3) + ((id * 37) % 91)))
