import { queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { listInPages, onePage, readPage, type RowPlace } from '#/backend/pages'
import { readEach } from '#/backend/read-each'
import { ArticleModel, GalleryModel } from '#/models/pic'

async function fetchGalleries(celebId?: number): Promise<readonly GalleryModel[]> {
  const rows = await query((db) => {
    const galleries = db.from('gallery').select('*').order('id', { ascending: false })
    return celebId === undefined ? galleries : galleries.eq('celeb_id', celebId)
  })
  return readEach(rows, GalleryModel.fromJson)
}

async function fetchArticles(galleryId: number, after: RowPlace | null) {
  const wish = { order: { column: 'id', ascending: true }, after, size: 10 }
  const rows = await query((db) =>
    onePage(db.from('article').select('*,article_image(*,article_image_user(*))').eq('gallery_id', galleryId), wish),
  )
  return readPage(rows, wish, ArticleModel.fromJson)
}

/** All galleries, the newest first. */
export const asyncGalleryListProvider = queryOptions({
  queryKey: ['asyncGalleryListProvider'],
  queryFn: () => fetchGalleries(),
})

export const asyncCelebGalleryListProvider = (celebId: number) =>
  queryOptions({ queryKey: ['asyncCelebGalleryListProvider', celebId], queryFn: () => fetchGalleries(celebId) })

/** What a gallery tells, in the order in which it happened. */
export const fetchArticleListProvider = (galleryId: number) =>
  listInPages(['fetchArticleListProvider', galleryId], (after) => fetchArticles(galleryId, after))
