import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { readEach } from '#/backend/read-each'
import { currentUserId } from '#/backend/session'
import { ArtistModel } from '#/models/artist'
import { summarizeVoteItemRequests } from '#/models/vote-item-requests'

/** An artist whom people have asked for in a vote, and how those requests stand. */
export interface ArtistApplication {
  readonly artist: ArtistModel
  readonly pending: number
  readonly approved: number
  readonly rejected: number
}

async function fetchStatusSummary(voteId: number) {
  const columns = 'vote_id,artist_id,artist_name,request_status,request_count'
  const rows = await query((db) => db.from('vote_item_request_status_summary').select(columns).eq('vote_id', voteId))
  return summarizeVoteItemRequests(readEach(rows, (row) => row))
}

async function fetchArtists(ids: readonly number[]): Promise<ReadonlyMap<number, ArtistModel>> {
  if (ids.length === 0) return new Map()
  const rows = await query((db) => db.from('artist').select('id,name,image,artist_group(id,name,image)').in('id', ids))
  return new Map(readEach(rows, ArtistModel.fromJson).map((artist) => [artist.id, artist]))
}

/** Whom people have asked for in a vote, the most wanted first. */
export const currentApplicationsProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['currentApplicationsProvider', voteId],
    async queryFn(): Promise<readonly ArtistApplication[]> {
      const { countsByArtistId, artistNamesById, statusCountsByArtistId } = await fetchStatusSummary(voteId)
      const artists = await fetchArtists([...countsByArtistId.keys()])
      const mostWantedFirst = [...countsByArtistId].toSorted(([, a], [, b]) => b - a)
      return mostWantedFirst.map(([id]) => {
        const count = (status: string) => statusCountsByArtistId.get(id)?.get(status) ?? 0
        return {
          artist: artists.get(id) ?? ArtistModel.fromJson({ id, name: { ko: artistNamesById.get(id) ?? '' } }),
          pending: count('pending'),
          approved: count('approved'),
          rejected: count('rejected'),
        }
      })
    },
  })

/** The artists who take part in a vote. */
export const candidatesProvider = (voteId: number) =>
  queryOptions({
    queryKey: ['candidatesProvider', voteId],
    async queryFn(): Promise<ReadonlySet<number>> {
      const rows = await query((db) =>
        db.from('vote_item').select('artist_id').eq('vote_id', voteId).is('deleted_at', null),
      )
      return new Set(readEach(rows, ({ artist_id }) => Number(artist_id)))
    },
    structuralSharing: false,
  })

/** What the person has asked for in a vote: how it stands, by artist. */
export const ownRequestsProvider = (voteId: number, userId = currentUserId()) =>
  queryOptions({
    queryKey: ['ownRequestsProvider', voteId, userId],
    async queryFn(): Promise<ReadonlyMap<number, string>> {
      if (userId === null) return new Map()
      const own = { vote_id: voteId, user_id: userId }
      const rows = await query((db) => db.from('vote_item_request_users').select('artist_id,status').match(own))
      return new Map(readEach(rows, ({ artist_id, status }) => [Number(artist_id), String(status).toLowerCase()]))
    },
    structuralSharing: false,
  })
