/*
 * Shows the articles of one gallery as a list that loads page by page. The query supplies the
 * pages, `PagedList` renders them, and each article becomes an `ArticleCard`.
 */
import { useInfiniteQuery } from '@tanstack/react-query'

import { PagedList } from '#/ui/lists/PagedList'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { ArticleCard } from './ArticleCard'
import { fetchArticleListProvider } from './galleries'

export function GalleryDetailPage({ galleryId }: { galleryId: number }) {
  const query = useInfiniteQuery(fetchArticleListProvider(galleryId))
  return (
    <PagedList query={query} keyOf={({ id }) => id} skeleton={<ArticlesSkeleton />}>
      {(article) => <ArticleCard article={article} />}
    </PagedList>
  )
}

/**
 * Follows the shape of `ArticleCard`, a title line above a block 800 high, so little moves when
 * the articles arrive.
 */
const ArticlesSkeleton = () => (
  <RowsSkeleton count={2} className="px-16 pt-8">
    <ShimmerLoading className="mx-4 h-20 w-2/3 rounded-6" />
    <ShimmerLoading className="mt-12 mb-24 h-800 rounded-20" />
  </RowsSkeleton>
)
