import { useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import { chargeHistoryPage, currencyHistoryPage, pushDrawerPage, useMyPageTitle } from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'

/** What operators can look into. For them alone, and so in Korean. */
export function AdminMenuPage() {
  const t = useTexts()
  useMyPageTitle('관리자')
  const { data: profile } = useUserInfo()
  if (!profile?.isAdmin && !profile?.isSuperAdmin) {
    return <p className="grid h-full place-items-center p-24 text-center">접근 권한이 없습니다.</p>
  }
  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      <QuorviListItem title={t.candyHistory} onTap={() => pushDrawerPage(currencyHistoryPage())} />
      <QuorviListItem title="충전 내역" onTap={() => pushDrawerPage(chargeHistoryPage())} />
    </div>
  )
}
