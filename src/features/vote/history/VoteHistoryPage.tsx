/*
 * Shows the signed-in user's cast votes as a paged list, with a dropdown for newest or oldest
 * first. The chosen order is part of the query, so a change reads another list rather than sorting
 * the loaded rows. It is also the `key` of the list, which is therefore mounted afresh and keeps
 * no state from the other order.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { PagedList } from '#/ui/lists/PagedList'
import { CustomDropdown } from '#/ui/selectors/CustomDropdown'

import { voteHistoryProvider, type SortOrder } from './vote-history'
import { VoteHistoryListItem } from './VoteHistoryListItem'

export function VoteHistoryPage() {
  const t = useTexts()
  const [order, setOrder] = useState<SortOrder>('DESC')
  const query = useInfiniteQuery(voteHistoryProvider(useUserId(), order))
  return (
    <div className="flex h-full flex-col">
      <div className="flex shrink-0 justify-end px-16">
        <CustomDropdown
          label={t.myVoteHistory}
          value={order}
          onChanged={(value) => setOrder(value as SortOrder)}
          items={[
            { value: 'DESC', label: t.newest },
            { value: 'ASC', label: t.oldest },
          ]}
        />
      </div>
      <div className="min-h-0 grow">
        <PagedList key={order} query={query} keyOf={({ id }) => id} header={<div className="h-12" />}>
          {(pick) => <VoteHistoryListItem pick={pick} />}
        </PagedList>
      </div>
    </div>
  )
}
