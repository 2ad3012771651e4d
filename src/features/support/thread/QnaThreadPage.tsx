import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { useTexts } from '#/l10n'
import { isResolved } from '#/models/support'
import { useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { QuorviStatusBadge } from '#/ui/controls/StatusBadge'
import { FailedView } from '#/ui/lists/FailedView'
import { LoadingView } from '#/ui/loading/LoadingView'
import { themeColor } from '#/ui/theme'

import { useLiveThreads } from '../live-threads'
import { QnaStatusChip } from '../StatusChip'
import { QnaMessageInput } from './QnaMessageInput'
import { QnaMessageListView } from './QnaMessageListView'
import { qnaThreadProvider, shouldShowAutoCloseNotice } from './thread'

interface QnaThreadPageProps {
  readonly threadId: number
  /** As the list knows it, until the inquiry itself is there. */
  readonly title?: string
}

/** One inquiry: where it stands, what was said, and the way to go on with it. */
export function QnaThreadPage({ threadId, title }: QnaThreadPageProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const userId = useUserId()
  const { data, isFetching, refetch } = useQuery(qnaThreadProvider(threadId, userId))
  useLiveThreads(`qna_thread_status_${threadId}`, `id=eq.${threadId}`, () => void refetch())
  return (
    <Screen
      title={data?.thread.title ?? title}
      onBack={close}
      action={data && <QnaStatusChip status={data.thread.status} />}
    >
      {!data &&
        (isFetching ? <LoadingView /> : <FailedView message={t.inquiriesFailed} onRetry={() => void refetch()} />)}
      {data && (
        <div className="flex h-full flex-col">
          {data.categoryLabel && (
            <div className="px-16 pt-8">
              <QuorviStatusBadge label={data.categoryLabel} color={themeColor('point')} />
            </div>
          )}
          <div className="min-h-0 grow">
            {data.messages.length > 0 ? (
              <QnaMessageListView messages={data.messages} userId={userId} />
            ) : (
              <p className="grid h-full place-items-center px-16 text-center text-grey-700">{t.noAnswerYet}</p>
            )}
          </div>
          {shouldShowAutoCloseNotice(data) && (
            <p className="shrink-0 bg-grey-100 px-16 py-8 text-center text-12 text-grey-700">
              {t.inquiryClosesAfter14Days}
            </p>
          )}
          {isResolved(data.thread) ? (
            <p className="shrink-0 bg-grey-100 px-16 pt-16 pb-safe-16 text-center text-14 text-grey-700">
              {t.inquiryIsClosed}
            </p>
          ) : (
            <QnaMessageInput threadId={threadId} onSent={refetch} />
          )}
        </div>
      )}
    </Screen>
  )
}
