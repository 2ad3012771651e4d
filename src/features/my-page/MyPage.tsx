/*
 * Stacks the profile, points, language and artists above a menu that pushes further pages onto the
 * drawer. Notices, FAQ, vote history and settings are listed for everyone. The notification box,
 * QnA and candy history need a loaded profile, and the last entry needs an operator.
 */
import { isLoggedIn, isOperator, showRequireLoginDialog, useUserInfo } from '#/features/account'
import { MyArtistsSection } from '#/features/artists'
import { StorePointInfo } from '#/features/wallet/panel/StorePointInfo'
import { useTexts } from '#/l10n'
import {
  adminMenuPage,
  currencyHistoryPage,
  faqPage,
  noticeListPage,
  notificationsPage,
  pushDrawerPage,
  qnaThreadListPage,
  settingPage,
  voteHistoryPage,
} from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'

import { LanguageRow } from './LanguageRow'
import { ProfileHeader } from './ProfileHeader'

/** The first page of the drawer. */
export function MyPage() {
  const t = useTexts()
  // Until a profile has loaded, the entries that depend on it are left out, even for a signed-in
  // user.
  const { data: profile } = useUserInfo()
  // Guests see this entry too, and a tap asks them to log in. It checks the login and not the
  // profile, so it also works while the profile is loading.
  const openVoteHistory = () => (isLoggedIn() ? pushDrawerPage(voteHistoryPage()) : void showRequireLoginDialog())
  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      <ProfileHeader />
      <StorePointInfo />
      <LanguageRow />
      <MyArtistsSection />
      <nav className="mt-24 border-t border-grey-200">
        <QuorviListItem title={t.notice} onTap={() => pushDrawerPage(noticeListPage())} />
        <QuorviListItem title={t.faq} onTap={() => pushDrawerPage(faqPage())} />
        {profile && <QuorviListItem title={t.notificationBox} onTap={() => pushDrawerPage(notificationsPage())} />}
        {profile && <QuorviListItem title="QnA" onTap={() => pushDrawerPage(qnaThreadListPage())} />}
        {profile && <QuorviListItem title={t.candyHistory} onTap={() => pushDrawerPage(currencyHistoryPage())} />}
        <QuorviListItem title={t.myVoteHistory} onTap={openVoteHistory} />
        <QuorviListItem title={t.settings} onTap={() => pushDrawerPage(settingPage())} />
        {isOperator(profile) && <QuorviListItem title="관리자" onTap={() => pushDrawerPage(adminMenuPage())} />}
      </nav>
    </div>
  )
}
