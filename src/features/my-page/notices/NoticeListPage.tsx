/*
 * Lists the published notices as collapsible cards and leaves out those with no text in the app's
 * language. One query supplies the rows; the page filters them and hands each to a card, which
 * picks its texts by the same language setting.
 */
import { useQuery } from '@tanstack/react-query'

import { useTexts } from '#/l10n'
import { useOnReturn } from '#/navigation'
import { appSettingProvider } from '#/settings'
import { CollapsibleCard } from '#/ui/controls/CollapsibleCard'
import { UnpagedList } from '#/ui/lists/UnpagedList'
import { LongText } from '#/ui/rich-text/LongText'

import { helpText } from '../help-text'
import { dayOf, hasText, publishedNoticesProvider, type Notice } from './notices'

export function NoticeListPage() {
  const query = useQuery(publishedNoticesProvider)
  useOnReturn(() => void query.refetch())
  // The language is no part of the query key, so changing it filters the loaded rows again instead
  // of fetching them.
  const language = appSettingProvider((setting) => setting.language)
  return (
    <UnpagedList query={query} filter={(notice) => hasText(notice, language)}>
      {(notice) => <NoticeCard key={notice.id} notice={notice} />}
    </UnpagedList>
  )
}

function NoticeCard({ notice }: { notice: Notice }) {
  const t = useTexts()
  const language = appSettingProvider((setting) => setting.language)
  // A null isPinned renders no badge, just like false.
  const heading = (
    <>
      {notice.isPinned && (
        <span className="mb-8 block w-fit rounded-full bg-primary px-8 py-4 text-12 font-semibold text-on-primary">
          {t.pinned}
        </span>
      )}
      <b className="block text-16/22">{helpText(notice.title, language)}</b>
      <time className="mt-4 block text-12 text-grey-700 tabular-nums">{dayOf(notice)}</time>
    </>
  )
  return (
    <li>
      <CollapsibleCard heading={heading} look={notice.isPinned ? 'bg-primary/6 border-primary/20' : undefined}>
        <p className="whitespace-pre-line">
          <LongText text={helpText(notice.content, language)} />
        </p>
      </CollapsibleCard>
    </li>
  )
}
