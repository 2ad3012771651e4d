import { useInfiniteQuery } from '@tanstack/react-query'

import { usePageChrome } from '#/navigation'
import { PagedList } from '#/ui/lists/PagedList'

import { ArticleCard } from './ArticleCard'
import { fetchArticleListProvider } from './galleries'

/** One gallery: its articles, each with its pictures. */
export function GalleryDetailPage({ galleryId }: { galleryId: number }) {
  usePageChrome({ showBottomNavigation: false, showPortal: true, showTopMenu: true })
  const query = useInfiniteQuery(fetchArticleListProvider(galleryId))
  return (
    <PagedList query={query} keyOf={({ id }) => id}>
      {(article) => <ArticleCard article={article} />}
    </PagedList>
  )
}
