import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { queryClient } from '#/backend/query-client'
import { readEach } from '#/backend/read-each'
import { LibraryModel } from '#/models/pic'

async function fetchLibraries(): Promise<readonly LibraryModel[]> {
  const rows = await query((db) => db.from('library').select('*').order('id'))
  return readEach(rows, LibraryModel.fromJson)
}

/** The albums of the person who is signed in: the backend gives nobody else's. */
export const asyncLibraryListProvider = (userId: string | null) =>
  queryOptions({ queryKey: ['asyncLibraryListProvider', userId], queryFn: fetchLibraries })

/** A picture that is in the album already stays there. */
export async function addImage(libraryId: number, imageId: number): Promise<void> {
  const row = { library_id: libraryId, image_id: imageId }
  await query((db) => db.from('library_image').upsert(row, { ignoreDuplicates: true }))
}

export async function createLibrary(userId: string | null, title: string): Promise<LibraryModel> {
  const { queryKey } = asyncLibraryListProvider(userId)
  const row = await query((db) => db.from('library').insert({ title }).select('*').single()).catch((error: unknown) => {
    // Only the answer may have been lost: then the album is there already.
    void queryClient.invalidateQueries({ queryKey })
    throw error
  })
  const library = LibraryModel.fromJson(row)
  void queryClient.cancelQueries({ queryKey })
  queryClient.setQueryData(queryKey, (libraries = []) => [...libraries, library])
  return library
}
