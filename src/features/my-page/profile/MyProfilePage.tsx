/*
 * Gathers what users can see and do about their own account, from the picture and nickname to
 * logging out and deletion. Picture and nickname wait for the profile to load, while the id comes
 * from the session. Logging out and a completed deletion both close the page.
 */
import { useUserId } from '#/backend/session'
import { logout, useUserInfo } from '#/features/account'
import { texts, useTexts } from '#/l10n'
import { privacyPage, pushDrawerPage, show, termsPage, useOverlay } from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { copyTextWithNotice } from '#/ui/copy'
import { showSimpleDialog } from '#/ui/dialogs'
import { CopyIcon } from '#/ui/icons'

import { Avatar } from './Avatar'
import { NicknameForm } from './NicknameForm'
import { withdrawalSheet } from './withdrawal'

export function MyProfilePage() {
  const t = useTexts()
  const { close } = useOverlay()
  const userId = useUserId()
  const { data: profile } = useUserInfo()

  // The page closes at once, without waiting for the logout to finish.
  const signOut = () => {
    void logout()
    close()
  }
  const withdraw = async () => {
    // A cancelled sheet leaves the page open.
    if (!(await show(withdrawalSheet()))) return
    close()
    // This runs after the page has closed, so the words come from texts() and not from the hook.
    await showSimpleDialog({ content: texts().withdrawalDone })
  }

  // The key on the nickname form resets it when the profile of another account appears, so that
  // typed text does not carry over.
  return (
    <div className="h-full overflow-y-auto px-16 pb-safe-24">
      {profile && <Avatar avatarUrl={profile.avatarUrl} />}
      {profile && <NicknameForm key={profile.id} nickname={profile.nickname ?? ''} />}
      {userId && (
        <QuorviListItem
          title={t.quorviId}
          detail={<span className="block text-right text-12 wrap-anywhere text-grey-700">{userId}</span>}
          trailing={<CopyIcon className="size-20 shrink-0 text-accessible-primary" />}
          onTap={() => void copyTextWithNotice(userId)}
        />
      )}
      <QuorviListItem title={t.termsOfUse} onTap={() => pushDrawerPage(termsPage())} />
      <QuorviListItem title={t.privacyPolicy} onTap={() => pushDrawerPage(privacyPage())} />
      <QuorviListItem title={t.logOut} onTap={signOut} />
      <QuorviListItem title={t.withdrawal} onTap={() => void withdraw()} />
    </div>
  )
}
