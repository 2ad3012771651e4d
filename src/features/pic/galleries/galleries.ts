import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'

import { query } from '#/backend'
import { ArticleModel, GalleryModel } from '#/models/pic'

const PAGE = 10

async function fetchGalleries(celebId?: number): Promise<readonly GalleryModel[]> {
  const rows = await query((db) => {
    const galleries = db.from('gallery').select('*').order('id', { ascending: false })
    return celebId === undefined ? galleries : galleries.eq('celeb_id', celebId)
  })
  return rows.map(GalleryModel.fromJson)
}

async function fetchArticles(galleryId: number, page: number): Promise<readonly ArticleModel[]> {
  const rows = await query((db) =>
    db
      .from('article')
      .select('*,article_image(*,article_image_user(*))')
      .eq('gallery_id', galleryId)
      .order('id', { nullsFirst: false })
      .range((page - 1) * PAGE, page * PAGE - 1),
  )
  return rows.map(ArticleModel.fromJson)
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
  infiniteQueryOptions({
    queryKey: ['fetchArticleListProvider', galleryId],
    queryFn: ({ pageParam }) => fetchArticles(galleryId, pageParam),
    initialPageParam: 1,
    getNextPageParam: (last, _, page) => (last.length < PAGE ? undefined : page + 1),
  })
