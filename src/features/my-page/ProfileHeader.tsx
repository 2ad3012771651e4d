import { useUserInfo } from '#/features/account'
import { useTexts } from '#/l10n'
import { myProfilePage, pushDrawerPage, show, signUpScreen } from '#/navigation'
import { ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'

/** Who is signed in, or the way to sign in. */
export function ProfileHeader() {
  const t = useTexts()
  const { data: profile } = useUserInfo()
  return (
    <button
      type="button"
      onClick={() => (profile ? pushDrawerPage(myProfilePage()) : void show(signUpScreen()))}
      className="my-16 flex w-full items-center gap-16 rounded-12 py-8 text-left"
    >
      <ProfileImageContainer avatarUrl={profile?.avatarUrl} width={64} height={64} borderRadius={32} />
      <span className="line-clamp-4 text-16 font-semibold">{profile ? profile.nickname : t.pleaseSignIn}</span>
    </button>
  )
}
