/*
 * Turns untyped summary rows into one total and four lookup maps in a single pass. A row that
 * fails the checks adds nothing anywhere, and one that lacks only a usable name is left out of the
 * two name maps. So the counts by id add up to `totalCount`, while the counts by name may add up
 * to less.
 */
import { isJsonObject } from '#/core/json'

/** How many users have requested that an artist be added to a vote. */
export interface VoteItemRequestCountSummary {
  readonly totalCount: number
  readonly countsByArtistId: ReadonlyMap<number, number>
  readonly countsByArtistName: ReadonlyMap<string, number>
  readonly artistNamesById: ReadonlyMap<number, string>
  readonly statusCountsByArtistId: ReadonlyMap<number, ReadonlyMap<string, number>>
}

const isNonBlankString = (value: unknown): value is string => typeof value === 'string' && value.trim() !== ''
const isInteger = (value: unknown): value is number => Number.isInteger(value)

/** Adds up the rows of the view `vote_item_request_status_summary`. Invalid rows are skipped. */
export function summarizeVoteItemRequests(rows: readonly unknown[]): VoteItemRequestCountSummary {
  let totalCount = 0
  const countsByArtistId = new Map<number, number>()
  const countsByArtistName = new Map<string, number>()
  const artistNamesById = new Map<number, string>()
  const statusCountsByArtistId = new Map<number, Map<string, number>>()
  const add = <Key>(counts: Map<Key, number>, key: Key, count: number) =>
    counts.set(key, (counts.get(key) ?? 0) + count)

  for (const row of rows) {
    if (!isJsonObject(row)) continue
    const { artist_id: id, artist_name: name, request_status: status, request_count: count } = row
    // A count of 0 passes and still creates entries, so an artist can be present with 0 requests.
    if (!isInteger(id) || !isNonBlankString(status) || !isInteger(count) || count < 0) continue
    totalCount += count
    add(countsByArtistId, id, count)
    if (isNonBlankString(name)) {
      add(countsByArtistName, name, count)
      // The first name seen for an id stays. Rows (7, "A", 2) and (7, "B", 3) give id 7 the name
      // "A" and the count 5, but "A" 2 and "B" 3 by name.
      if (!artistNamesById.has(id)) artistNamesById.set(id, name)
    }
    const statusCounts = statusCountsByArtistId.get(id) ?? new Map<string, number>()
    statusCountsByArtistId.set(id, statusCounts)
    add(statusCounts, status, count)
  }
  return { totalCount, countsByArtistId, countsByArtistName, artistNamesById, statusCountsByArtistId }
}
