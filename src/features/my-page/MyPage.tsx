import { isLoggedIn, showRequireLoginDialog } from '#/features/account'
import { useTexts } from '#/l10n'
import {
  currencyHistoryPage,
  faqPage,
  noticeListPage,
  pushDrawerPage,
  settingPage,
  useMyPageTitle,
  voteHistoryPage,
  type PageEntry,
} from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'

import { LanguageRow } from './LanguageRow'
import { ProfileHeader } from './ProfileHeader'

/** The first page of the drawer: who is here, their language, and the way to everything that is theirs. */
export function MyPage() {
  const t = useTexts()
  useMyPageTitle(t.pageTitleMypage)
  const openOwn = (page: PageEntry) => (isLoggedIn() ? pushDrawerPage(page) : void showRequireLoginDialog())
  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      <ProfileHeader />
      <LanguageRow />
      <nav className="mt-24 border-t border-grey-200">
        <QuorviListItem title={t.notice} onTap={() => pushDrawerPage(noticeListPage())} />
        <QuorviListItem title={t.faq} onTap={() => pushDrawerPage(faqPage())} />
        <QuorviListItem title={t.candyHistory} onTap={() => openOwn(currencyHistoryPage())} />
        <QuorviListItem title={t.myVoteHistory} onTap={() => openOwn(voteHistoryPage())} />
        <QuorviListItem title={t.settings} onTap={() => pushDrawerPage(settingPage())} />
      </nav>
    </div>
  )
}
