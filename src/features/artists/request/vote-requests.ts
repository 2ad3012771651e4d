/*
 * Defines three queries about a vote: its requested artists with their counts, the ids of its
 * candidates, and the user's own requests. The first takes two steps: a summary gives the counts
 * by status, and its artist ids are then used to load the artists. The keys contain the vote id,
 * and for the own requests also the user id, so that one user never gets the cached statuses of
 * another.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { currentUserId } from '#/backend/session'
import { ArtistModel } from '#/models/artist'
import { summarizeVoteItemRequests } from '#/models/vote-item-requests'

/** An artist that users have requested for a vote, with the number of requests by status. */
export interface ArtistApplication {
  readonly artist: ArtistModel
  /** Pending or in progress. */
  readonly pending: number
  readonly approved: number
  readonly rejected: number
}

async function fetchStatusSummary(voteId: number) {
  const columns = 'vote_id,artist_id,artist_name,request_status,request_count'
  const rows = await query((db) => db.from('vote_item_request_status_summary').select(columns).eq('vote_id', voteId))
  return summarizeVoteItemRequests(parseRows(rows, (row) => row))
}

async function fetchArtists(ids: readonly number[]): Promise<ReadonlyMap<number, ArtistModel>> {
  // With no ids there is nothing to look up, so no query is sent.
  if (ids.length === 0) return new Map()
  const rows = await query((db) => db.from('artist').select('id,name,image,artist_group(id,name,image)').in('id', ids))
  // An id without a row is absent from the map. The caller then builds an artist from the name in
  // the summary.
  return new Map(parseRows(rows, ArtistModel.fromJson).map((artist) => [artist.id, artist]))
}

const totalOf = ({ pending, approved, rejected }: ArtistApplication) => pending + approved + rejected

/** The requested artists, those with the most requests first. Cancelled requests do not count. */
export const currentApplicationsProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['currentApplicationsProvider', voteId],
    async queryFn(): Promise<readonly ArtistApplication[]> {
      const { artistNamesById, statusCountsByArtistId } = await fetchStatusSummary(voteId)
      const artists = await fetchArtists([...statusCountsByArtistId.keys()])
      const applications = [...statusCountsByArtistId].map(([id, counts]) => {
        // Adds up the counts of the given statuses, ignoring case. With Pending 2, In-Progress 1
        // and cancelled 4, `pending` is 3 and the others are 0.
        const count = (...states: string[]) =>
          [...counts].reduce((sum, [state, n]) => sum + (states.includes(state.toLowerCase()) ? n : 0), 0)
        return {
          artist: artists.get(id) ?? ArtistModel.fromJson({ id, name: { ko: artistNamesById.get(id) ?? '' } }),
          pending: count('pending', 'in-progress'),
          approved: count('approved'),
          rejected: count('rejected'),
        }
      })
      // An artist with nothing but cancelled requests has a total of 0 and is dropped. The sort is
      // stable, so artists with equal totals keep the order of the summary.
      return applications.filter((one) => totalOf(one) > 0).toSorted((a, b) => totalOf(b) - totalOf(a))
    },
  })

/** The ids of the artists in the vote. */
export const candidatesProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['candidatesProvider', voteId],
    // The inner join leaves out items without an artist, so `artist.id` can be read for each row.
    async queryFn(): Promise<ReadonlySet<number>> {
      const rows = await query((db) =>
        db
          .from('vote_item')
          .select('artist!inner(id)')
          .eq('vote_id', voteId)
          .is('deleted_at', null)
          .overrideTypes<{ artist: { id: number } }[], { merge: false }>(),
      )
      return new Set(parseRows(rows, ({ artist }) => artist.id))
    },
    structuralSharing: false,
  })

/** The status of the user's own requests by artist id. */
export const ownRequestsProvider = (voteId: number, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['ownRequestsProvider', voteId, userId],
    async queryFn(): Promise<ReadonlyMap<number, string>> {
      // A signed-out user has no requests, so the backend is not asked.
      if (userId === null) return new Map()
      const key = { vote_id: voteId, user_id: userId }
      const rows = await query((db) => db.from('vote_item_request_users').select('artist_id,status').match(key))
      return new Map(parseRows(rows, ({ artist_id, status }) => [Number(artist_id), String(status).toLowerCase()]))
    },
    structuralSharing: false,
  })
