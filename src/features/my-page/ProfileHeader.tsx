/*
 * Shows the head of the drawer in one of three states: a skeleton while the profile query is
 * pending, a retry for a signed-in user without a profile, and otherwise a button. The button
 * opens the profile page, or the sign-up screen for a guest.
 */
import { useUserId } from '#/backend/session'
import { useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import { myProfilePage, pushDrawerPage, show, signUpScreen } from '#/navigation'
import { QuorviListItem } from '#/ui/controls/ListItem'
import { SettingIcon } from '#/ui/icons'
import { FailedPart } from '#/ui/lists/FailedView'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

/**
 * Shared by the skeleton and the button, so that the layout stays the same when the profile
 * arrives.
 */
const place = 'my-16 flex min-h-80 w-full items-center gap-16'

export function ProfileHeader() {
  const t = useTexts()
  // A guest and a user whose profile failed to load both lack a profile. Only the session tells
  // them apart.
  const isSignedIn = useUserId() !== null
  const { data: profile, isPending, refetch } = useUserInfo()
  if (isPending) {
    return (
      <div aria-busy className={place}>
        <ShimmerLoading className="size-80 rounded-40" />
        <ShimmerLoading className="h-24 w-120 rounded-8" />
      </div>
    )
  }
  // If the profile cannot be loaded, the user can still open the page with the sign-out.
  if (isSignedIn && !profile) {
    return (
      <div className="my-16">
        <FailedPart message={t.errorOccurred} onRetry={() => void refetch()} />
        <QuorviListItem title={t.pageTitleMyprofile} onTap={() => pushDrawerPage(myProfilePage())} />
      </div>
    )
  }
  // From here on, a missing profile means a guest. An empty nickname counts as none and shows the
  // request to enter one.
  return (
    <button
      type="button"
      onClick={() => (profile ? pushDrawerPage(myProfilePage()) : void show(signUpScreen()))}
      className={`press rounded-12 text-left ${place}`}
    >
      <ProfileImageContainer avatarUrl={profile?.avatarUrl} width={80} height={80} borderRadius={40} />
      <span className={`min-w-0 grow text-16 font-semibold ${profile ? 'line-clamp-2' : 'line-clamp-4'}`}>
        {profile ? profile.nickname || t.enterNickname : t.pleaseSignIn}
      </span>
      <SettingIcon className="size-24 shrink-0 text-grey-600" />
    </button>
  )
}
