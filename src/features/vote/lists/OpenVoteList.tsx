/*
 * Connects one paged query to a scrolling list of vote cards. Portal and area setting select the
 * query, whose pages go to `PagedList` together with the caller's header, the refresh callback, an
 * empty message and skeletons. Coming back to the page can trigger a refetch of the same query.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import { refetchAllPages } from '#/backend/pagination'
import type { VotePortal } from '#/models/vote'
import { useOnReturn } from '#/navigation'
import { appSettingProvider } from '#/settings'
import { PagedList } from '#/ui/lists/PagedList'

import { voteStateOf } from '../vote-state'
import { VoteCardSkeleton } from './card/VoteCardSkeleton'
import { VoteInfoCard } from './card/VoteInfoCard'
import { openVotesProvider } from './open-votes'
import { VoteNoItem } from './VoteNoItem'

interface OpenVoteListProps {
  readonly portal: VotePortal
  /** Scrolls with the votes. */
  readonly header: ReactNode
  /** Refetches the data of the header on pull to refresh. */
  readonly onRefresh?: () => Promise<unknown>
}

/** Running and upcoming votes of a portal. Those that end next come first. */
export function OpenVoteList({ portal, header, onRefresh }: OpenVoteListProps) {
  const area = appSettingProvider((state) => state.area)
  const provider = openVotesProvider(portal, area)
  const query = useInfiniteQuery(provider)
  // While the user is away, a loaded vote can run out and no longer belong here. One ended vote is
  // enough to refetch the pages; before the first page has arrived, nothing happens.
  useOnReturn(() => {
    if (query.data?.pages.flat().some((vote) => voteStateOf(vote) === 'end')) refetchAllPages(provider)
  })
  return (
    <PagedList
      query={query}
      keyOf={({ id }) => id}
      header={header}
      onRefresh={onRefresh}
      empty={<VoteNoItem status="active" />}
      skeleton={<Skeletons />}
    >
      {(vote, index) => (
        <div className={index > 0 ? 'mx-16 -mt-px border-t border-grey-300 [&>*]:-mx-16' : ''}>
          <VoteInfoCard vote={vote} portal={portal} />
        </div>
      )}
    </PagedList>
  )
}

const Skeletons = () => (
  <>
    <VoteCardSkeleton status="ongoing" />
    <VoteCardSkeleton status="ongoing" />
    <VoteCardSkeleton status="ongoing" />
  </>
)
