/*
 * Offers the sign-out, which also resets the drawer to its start and closes it.
 */
import { logout } from '#/features/account'
import { useTexts } from '#/l10n'
import { resetDrawerNavigationStack, useMyPageTitle, useOverlay } from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'

/** What a person can do with their own account. */
export function MyProfilePage() {
  const t = useTexts()
  const { close } = useOverlay()
  useMyPageTitle(t.pageTitleMyprofile)

  const leave = () => {
    // Not awaited, so the drawer closes at once, however long the sign-out takes.
    void logout()
    resetDrawerNavigationStack()
    close()
  }

  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      <QuorviListItem title={t.logOut} onTap={leave} />
    </div>
  )
}
