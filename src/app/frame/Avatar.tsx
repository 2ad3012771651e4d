/*
 * Shows the user's picture in a square of 40, with a placeholder until the profile is known.
 */
import { useUserInfo } from '#/features/account'
import { DefaultAvatar, ProfileImageContainer } from '#/ui/pictures/ProfileImageContainer'
import { ShimmerLoading } from '#/ui/pictures/ShimmerLoading'

export function Avatar() {
  const { data: profile, isPending } = useUserInfo()
  // Comes before the check for a profile, otherwise the default avatar would flash during loading.
  if (isPending) return <ShimmerLoading className="size-40 rounded-8" />
  if (!profile) return <DefaultAvatar />
  return <ProfileImageContainer avatarUrl={profile.avatarUrl} width={40} height={40} borderRadius={8} />
}
