import { queryOptions } from '@tanstack/react-query'

import { BackendError, query, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { quoteFilterValue } from '#/backend/postgrest-filter'
import { currentUserId } from '#/backend/session'
import { record, text, type RecordOf } from '#/core/record'
import { BOARD_LANGUAGES, BoardModel } from '#/models/board'

const columns = 'name,board_id,artist_id,description,is_official,request_message'

async function fetchPendingRequest(userId: string): Promise<BoardModel | null> {
  const rows = await query((db) =>
    db
      .from('boards')
      .select(columns)
      .eq('creator_id', userId)
      .eq('status', 'pending')
      .order('created_at', { ascending: false })
      .limit(1),
  )
  return parseRows(rows, BoardModel.fromJson)[0] ?? null
}

/** The board that the user has requested, while the request is in review. A user can have only one such request. */
export const boardRequestProvider = (userId: string) =>
  queryOptions({ queryKey: ['boardRequestProvider', userId], queryFn: () => fetchPendingRequest(userId) })

export const BoardRequestValues = record('BoardRequestValues', { name: text, description: text, message: text })
export type BoardRequestValues = RecordOf<typeof BoardRequestValues>

export const emptyRequest: BoardRequestValues = { name: '', description: '', message: '' }

/** Resolves to false if a board of that name exists or is requested already. */
export async function requestBoard(
  artistId: number,
  { name, description, message }: BoardRequestValues,
): Promise<boolean> {
  const userId = currentUserId()
  if (userId === null) throw new Error('User not authenticated')
  const isNamed = BOARD_LANGUAGES.map((language) => `name->>${language}.eq.${quoteFilterValue(name)}`).join(',')
  const namesakes = await query((db) => db.from('boards').select('board_id').or(isNamed).limit(1))
  if (namesakes.length > 0) return false
  const row = {
    artist_id: artistId,
    name: Object.fromEntries(BOARD_LANGUAGES.map((language) => [language, name])),
    description,
    status: 'pending',
    request_message: message,
    creator_id: userId,
    is_official: false,
    order: 0,
    features: [],
  }
  try {
    await writeAndVerify(
      () => query((db) => db.from('boards').insert(row)),
      async () => (await fetchPendingRequest(userId)) !== null,
    )
    return true
  } catch (error) {
    // The query above does not find the requests of other users, because of row level security.
    if (error instanceof BackendError && error.message === 'BOARD_EXISTS') return false
    throw error
  }
}
