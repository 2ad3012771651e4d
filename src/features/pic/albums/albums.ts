/*
 * Reads the albums and writes new albums and images, allowing for a response that gets lost after
 * the write has succeeded. Adding an image can look for its row, whereas creating an album
 * compares the lists before and after. The result also goes into the cache behind
 * `asyncLibraryListProvider`.
 */
import { queryOptions } from '@tanstack/react-query'

import { isOutcomeUnknown, query, writeAndVerify } from '#/backend'
import { parseRows } from '#/backend/parse-rows'
import { queryClient } from '#/backend/query-client'
import { LibraryModel } from '#/models/pic'

async function fetchLibraries(): Promise<readonly LibraryModel[]> {
  const rows = await query((db) => db.from('library').select('*').order('id'))
  return parseRows(rows, LibraryModel.fromJson)
}

/** Row level security returns only the albums of the signed-in user. */
export const asyncLibraryListProvider = (userId: string | null) =>
  queryOptions({ queryKey: ['asyncLibraryListProvider', userId], queryFn: fetchLibraries })

/** Idempotent: an image that is already in the album stays there. */
export async function addImage(libraryId: number, imageId: number): Promise<void> {
  const row = { library_id: libraryId, image_id: imageId }
  await writeAndVerify(
    () => query((db) => db.from('library_image').upsert(row, { ignoreDuplicates: true })),
    async () => (await query((db) => db.from('library_image').select('image_id').match(row))).length > 0,
  )
}

/** After a lost response the new album is looked up by its title. */
export async function createLibrary(userId: string | null, title: string): Promise<LibraryModel> {
  const albums = asyncLibraryListProvider(userId)
  const before = queryClient.getQueryData(albums.queryKey) ?? []
  // An unknown outcome leaves `row` undefined, which leads to a fetch of the list. Other errors
  // reach the caller.
  const row = await query((db) => db.from('library').insert({ title }).select('*').single()).catch((error: unknown) => {
    if (!isOutcomeUnknown(error)) throw error
  })
  const after = row ? [...before, LibraryModel.fromJson(row)] : await fetchLibraries()
  // A fetch still under way could overwrite the new list with an older one.
  void queryClient.cancelQueries(albums)
  queryClient.setQueryData(albums.queryKey, after)
  // Titles may repeat: if 4 was "Cats" before and 9 is "Cats" now, 9 is the new one.
  const created = after.find((one) => one.title === title && !before.some(({ id }) => id === one.id))
  if (!created) throw new Error('Creating the album failed')
  return created
}
