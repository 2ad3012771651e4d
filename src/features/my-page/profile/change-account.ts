import { isConnectionLost } from '#/backend'
import { refreshUserInfo } from '#/features/account'
import type { UserProfilesModel } from '#/models/user-profiles'

/** Changes something of the person's account. Where only the answer was lost, the profile tells that it was done. */
export async function changeAccount(
  change: () => Promise<unknown>,
  isDone: (profile: UserProfilesModel) => boolean,
): Promise<void> {
  try {
    await change()
  } catch (error) {
    if (!isConnectionLost(error)) throw error
    const profile = await refreshUserInfo()
    if (!profile || !isDone(profile)) throw error
  }
}
