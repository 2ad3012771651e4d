/*
 * Shows a single notice by its id, in the app's language. The state of the query picks the view:
 * the notice, an empty view, a failure view with a retry, or a skeleton during the first load.
 */
import { useQuery } from '@tanstack/react-query'

import { useOnReturn } from '#/navigation'
import { appSettingProvider } from '#/settings'
import { QuorviSurface } from '#/ui/controls/Surface'
import { EmptyView } from '#/ui/lists/EmptyView'
import { FailedView } from '#/ui/lists/FailedView'
import { scrollByKeys } from '#/ui/lists/scroll-by-keys'
import { TextSkeleton } from '#/ui/lists/TextSkeleton'
import { LongText } from '#/ui/rich-text/LongText'

import { helpText } from '../help-text'
import { dayOf, hasText, noticeProvider } from './notices'

/** Opened by a deep link. The list expands notices in place. */
export function NoticeDetailPage({ noticeId }: { noticeId: number }) {
  const language = appSettingProvider((setting) => setting.language)
  const { data: notice, isFetching, refetch } = useQuery(noticeProvider(noticeId))
  useOnReturn(() => void refetch())
  // Null is an answer from the query and means that there is no notice to show. Undefined only
  // means that nothing has loaded, so it is left to the checks below.
  if (notice === null || (notice && !hasText(notice, language))) return <EmptyView />
  // Checks isFetching, so a retry brings back the skeleton. If a later refetch fails, the notice
  // that is already loaded stays visible.
  if (!notice && !isFetching) return <FailedView onRetry={() => void refetch()} />
  return (
    <div ref={scrollByKeys} className="h-full overflow-y-auto px-16 pt-8 pb-24">
      <QuorviSurface className="p-16 wrap-anywhere">
        {notice ? (
          <>
            <h2 className="text-18/26 font-bold">{helpText(notice.title, language)}</h2>
            <time className="mt-4 block text-12 text-grey-700 tabular-nums">{dayOf(notice)}</time>
            <p className="mt-16 text-14/22 whitespace-pre-line">
              <LongText text={helpText(notice.content, language)} />
            </p>
          </>
        ) : (
          <TextSkeleton paragraphs={1} className="" />
        )}
      </QuorviSurface>
    </div>
  )
}
