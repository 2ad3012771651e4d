import { useInfiniteQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import type { VotePortal } from '#/models/vote'
import { appSettingProvider } from '#/settings'
import { PagedList } from '#/ui/lists/PagedList'

import { VoteCardSkeleton } from './card/VoteCardSkeleton'
import { VoteInfoCard } from './card/VoteInfoCard'
import { openVotesProvider } from './open-votes'
import { VoteNoItem } from './VoteNoItem'

interface OpenVoteListProps {
  readonly portal: VotePortal
  /** What the page shows above the votes; it scrolls with them. */
  readonly header: ReactNode
  /** Reads anew what the header shows, when the page is pulled. */
  readonly onRefresh?: () => Promise<unknown>
}

/** The votes of a portal that run or are still to come, those that end next first. */
export function OpenVoteList({ portal, header, onRefresh }: OpenVoteListProps) {
  const area = appSettingProvider((state) => state.area)
  const query = useInfiniteQuery(openVotesProvider(portal, area))
  return (
    <PagedList
      query={query}
      keyOf={({ id }) => id}
      header={header}
      onRefresh={onRefresh}
      empty={<VoteNoItem status="active" />}
      waiting={<Waiting />}
    >
      {(vote, index) => (
        <div className={index > 0 ? 'mx-16 -mt-px border-t border-grey-300 [&>*]:-mx-16' : ''}>
          <VoteInfoCard vote={vote} portal={portal} />
        </div>
      )}
    </PagedList>
  )
}

const Waiting = () => (
  <>
    <VoteCardSkeleton status="ongoing" />
    <VoteCardSkeleton status="ongoing" />
    <VoteCardSkeleton status="ongoing" />
  </>
)
