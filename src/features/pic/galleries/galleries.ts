/*
 * Supplies the query options for galleries and for the articles inside one. Galleries load in one
 * request, for everyone or for one celebrity, while articles load in pages that continue from a
 * cursor.
 */
import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { infiniteList, selectPage, parsePage, type Cursor } from '#/backend/pagination'
import { parseRows } from '#/backend/parse-rows'
import { ArticleModel, GalleryModel } from '#/models/pic'

async function fetchGalleries(celebId?: number): Promise<readonly GalleryModel[]> {
  const rows = await query((db) => {
    const galleries = db.from('gallery').select('*').order('id', { ascending: false })
    // Compares with undefined instead of testing for a falsy value, so an id of 0 would still
    // filter.
    return celebId === undefined ? galleries : galleries.eq('celeb_id', celebId)
  })
  return parseRows(rows, GalleryModel.fromJson)
}

async function fetchArticles(galleryId: number, after: Cursor | null) {
  // Selecting and parsing a page both get this object, so they agree on the order, the cursor and
  // the size of 10.
  const request = { order: { column: 'id', ascending: true }, after, size: 10 }
  const rows = await query((db) =>
    selectPage(
      db.from('article').select('*,article_image(*,article_image_user(*))').eq('gallery_id', galleryId),
      request,
    ),
  )
  return parsePage(rows, request, ArticleModel.fromJson)
}

/** The newest first. */
export const asyncGalleryListProvider = queryOptions({
  queryKey: ['asyncGalleryListProvider'],
  // The arrow function matters: passed directly, `fetchGalleries` would receive the query's
  // context object as its `celebId`.
  queryFn: () => fetchGalleries(),
})

export const asyncCelebGalleryListProvider = (celebId: number) =>
  queryOptions({ queryKey: ['asyncCelebGalleryListProvider', celebId], queryFn: () => fetchGalleries(celebId) })

/** The articles of a gallery, the oldest first. */
export const fetchArticleListProvider = (galleryId: number) =>
  infiniteList(['fetchArticleListProvider', galleryId], (after) => fetchArticles(galleryId, after))
