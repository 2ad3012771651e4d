/*
 * Supplies the query options for all celebrities and for those a user has bookmarked. Both read
 * rows from the database and parse them into `CelebModel`.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { CelebModel } from '#/models/pic'

async function fetchCelebs(): Promise<readonly CelebModel[]> {
  const rows = await query((db) => db.from('celeb').select('*').order('id'))
  return parseRows(rows, CelebModel.fromJson)
}

async function fetchMyCelebs(userId: string): Promise<readonly CelebModel[]> {
  const rows = await query((db) =>
    db.from('celeb_bookmark_user').select('celeb(*)').eq('user_id', userId).order('celeb_id'),
  )
  // A bookmark row holds its celebrity nested under `celeb`, so that is unwrapped before parsing.
  return parseRows(rows, ({ celeb }) => CelebModel.fromJson(celeb))
}

export const asyncCelebListProvider = queryOptions({ queryKey: ['asyncCelebListProvider'], queryFn: fetchCelebs })

/** The celebrities that the user has bookmarked. Empty if no user is signed in. */
export const asyncMyCelebListProvider = (userId: string | null) =>
  queryOptions({
    queryKey: ['asyncMyCelebListProvider', userId],
    // Without a user the database is not asked. The id in the key keeps the lists of different
    // users apart.
    queryFn: () => (userId === null ? [] : fetchMyCelebs(userId)),
  })
