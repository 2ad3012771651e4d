/*
 * Shows one inquiry with its messages and a field for the next one, or asks for a login while
 * there is no user. The fetched inquiry is combined with the message that is being uploaded, and a
 * live change to its row triggers a refetch. A resolved inquiry has a notice in place of the
 * field. An inquiry without messages shows a hint, unless it is resolved.
 */
import { useQuery } from '@tanstack/react-query'

import { useUserId } from '#/backend/session'
import { LoginRequired } from '#/features/account/LogIn'
import { useTexts } from '#/l10n'
import { isResolved } from '#/models/support'
import { useOverlay } from '#/navigation'
import { Screen } from '#/ui/controls/Screen'
import { QuorviStatusBadge } from '#/ui/controls/StatusBadge'
import { FailedView } from '#/ui/lists/FailedView'
import { themeColor } from '#/ui/theme'

import { useLiveThreads } from '../live-threads'
import { QnaStatusChip } from '../StatusChip'
import { uploadsProvider } from '../uploads'
import { MessagesSkeleton } from './MessagesSkeleton'
import { QnaMessageInput } from './QnaMessageInput'
import { QnaMessageListView } from './QnaMessageListView'
import { qnaThreadProvider, shouldShowAutoCloseNotice, withMessage } from './thread'

interface QnaThreadPageProps {
  readonly threadId: number
  /** From the list, until the inquiry is fetched. */
  readonly title?: string
}

/** One inquiry. A user who opens it by a link may have to sign in first. */
export function QnaThreadPage({ threadId, title }: QnaThreadPageProps) {
  const t = useTexts()
  const { close } = useOverlay()
  const userId = useUserId()
  // The key makes React mount the page anew when another user signs in, so no state of the former
  // one is kept.
  if (userId !== null) return <OwnThread key={userId} threadId={threadId} userId={userId} title={title} />
  return (
    <Screen title={t.contactSupport} onBack={close}>
      <LoginRequired />
    </Screen>
  )
}

function OwnThread({ threadId, title, userId }: QnaThreadPageProps & { readonly userId: string }) {
  const t = useTexts()
  const { close } = useOverlay()
  const { data, isFetching, refetch } = useQuery(qnaThreadProvider(threadId, userId))
  const upload = uploadsProvider((all) => all[threadId])
  // The filter limits the updates to the row of this inquiry: for the inquiry 7 it is id=eq.7.
  useLiveThreads(`qna_thread_status_${threadId}`, `id=eq.${threadId}`, () => void refetch())
  // Data from an earlier fetch stays on the page if a refetch fails. The skeleton or the error
  // view comes only while nothing has been loaded, and a retry brings the skeleton back.
  if (!data) {
    return (
      <Screen title={title} onBack={close}>
        {isFetching ? <MessagesSkeleton /> : <FailedView message={t.inquiriesFailed} onRetry={() => void refetch()} />}
      </Screen>
    )
  }
  const { thread, categoryLabel } = data
  // The uploading message may already be among the fetched ones. withMessage replaces by id, so it
  // appears once.
  const messages = upload ? withMessage(data.messages, upload.message) : data.messages
  // The row of an inquiry can exist before its first message, if sending stopped in between.
  const hasArrived = messages.length > 0
  return (
    <Screen title={thread.title} onBack={close} action={<QnaStatusChip thread={thread} hasArrived={hasArrived} />}>
      <div className="flex h-full flex-col">
        {categoryLabel && (
          <div className="px-16 pt-8">
            <QuorviStatusBadge label={categoryLabel} color={themeColor('point')} />
          </div>
        )}
        <div className="min-h-0 grow">
          {hasArrived && (
            <QnaMessageListView messages={messages} userId={userId}>
              {shouldShowAutoCloseNotice(data) && (
                <p className="shrink-0 bg-grey-100 px-16 py-8 text-center text-12 text-grey-700">
                  {t.inquiryClosesAfter14Days}
                </p>
              )}
            </QnaMessageListView>
          )}
          {!hasArrived && !isResolved(thread) && (
            <p className="grid h-full place-items-center px-16 text-center text-grey-700">{t.questionNotArrived}</p>
          )}
        </div>
        {isResolved(thread) ? (
          <p className="shrink-0 bg-grey-100 px-16 pt-16 pb-safe-16 text-center text-14 text-grey-700">
            {t.inquiryIsClosed}
          </p>
        ) : (
          <QnaMessageInput
            threadId={threadId}
            lastSent={messages.findLast((message) => message.userId === userId)?.content ?? null}
          />
        )}
      </div>
    </Screen>
  )
}
