/*
 * Shows the user's inquiries as a paged list above a button for a new one, which stays in place
 * while the list scrolls. The user id selects the query, and the same query options serve to read
 * the pages and to refetch them after a live change. A tap on a card opens its thread, while the
 * button first goes through a membership check.
 */
import { useInfiniteQuery } from '@tanstack/react-query'
import { SquarePen } from 'lucide-react'

import { refetchAllPages } from '#/backend/pagination'
import { useUserId } from '#/backend/session'
import { requireMember } from '#/features/account'
import { useTexts } from '#/l10n'
import { qnaThreadCreatePage, qnaThreadPage, show } from '#/navigation'
import { QuorviActionButton } from '#/ui/controls/ActionButton'
import { QuorviSurface } from '#/ui/controls/Surface'
import { EmptyView } from '#/ui/lists/EmptyView'
import { PagedList } from '#/ui/lists/PagedList'
import { RowsSkeleton } from '#/ui/lists/RowsSkeleton'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

import { useLiveThreads } from '../live-threads'
import { QnaThreadCard } from './QnaThreadCard'
import { threadListProvider } from './threads'

/**
 * `&&` stops here if `requireMember` resolves to a falsy value, so the page for a new inquiry
 * opens only after that check has passed.
 */
const createThread = async () => (await requireMember()) && show(qnaThreadCreatePage())

/** The user's inquiries, and a button for a new one. */
export function QnaThreadListPage() {
  const t = useTexts()
  const userId = useUserId()
  // For a null id the provider answers with an empty page and sends no request, so the list shows
  // its empty view.
  const provider = threadListProvider(userId)
  const query = useInfiniteQuery(provider)
  // All pages are refetched because a new inquiry belongs at the top of the first one, while a
  // changed inquiry may be on any page loaded so far.
  useLiveThreads(`qna_thread_list_${userId}`, `user_id=eq.${userId}`, () => refetchAllPages(provider))
  return (
    <div className="flex h-full flex-col">
      <div className="min-h-0 grow">
        <PagedList
          query={query}
          keyOf={({ thread }) => thread.id}
          empty={<EmptyView message={t.noInquiries} />}
          failed={t.inquiriesFailed}
          skeleton={<ThreadsSkeleton />}
          header={<div className="h-8" />}
        >
          {(listed) => (
            <div className="px-16 pb-12">
              <QnaThreadCard
                {...listed}
                onTap={() => void show(qnaThreadPage({ threadId: listed.thread.id, title: listed.thread.title }))}
              />
            </div>
          )}
        </PagedList>
      </div>
      <div className="grid shrink-0 justify-center px-16 pt-8 pb-safe-16">
        <QuorviActionButton
          label={t.submitInquiry}
          icon={<SquarePen />}
          onPressed={() => void createThread()}
          className="min-w-200"
        />
      </div>
    </div>
  )
}

/**
 * Repeats the side padding, the gap of 12 and the inner padding of the real cards, so that little
 * moves when they replace it.
 */
const ThreadsSkeleton = () => (
  <RowsSkeleton count={5} className="grid gap-12 px-16">
    <QuorviSurface className="grid gap-12 p-16">
      <ShimmerLoading className="h-20 rounded-8" />
      <ShimmerLoading className="h-14 w-140 rounded-8" />
    </QuorviSurface>
  </RowsSkeleton>
)
