/*
 * Shows the videos as a paged list: the query supplies the pages, and `PagedList` draws a card for
 * each video, with three placeholder cards as its skeleton.
 */
import { useInfiniteQuery } from '@tanstack/react-query'

import { PagedList } from '#/ui/lists/PagedList'

import { mediaListProvider } from './video-list'
import { VideoListItem, VideoListItemSkeleton } from './VideoListItem'

export function VoteMediaListPage() {
  const query = useInfiniteQuery(mediaListProvider)
  return (
    <PagedList query={query} keyOf={({ id }) => id} skeleton={<MediaSkeleton />}>
      {(video) => <VideoListItem video={video} />}
    </PagedList>
  )
}

/**
 * `aria-busy` tells assistive technology that this part is still loading.
 */
const MediaSkeleton = () => (
  <div aria-busy>
    <VideoListItemSkeleton />
    <VideoListItemSkeleton />
    <VideoListItemSkeleton />
  </div>
)
