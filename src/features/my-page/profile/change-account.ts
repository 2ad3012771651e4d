import { writeAndVerify } from '#/backend'
import { refreshUserInfo } from '#/features/account'
import type { UserProfilesModel } from '#/models/user-profiles'

/** Changes something of the person's account. Where the outcome is open, the profile tells whether it was done. */
export const changeAccount = (
  change: () => Promise<unknown>,
  isDone: (profile: UserProfilesModel) => boolean,
): Promise<void> =>
  writeAndVerify(change, async () => {
    const profile = await refreshUserInfo()
    return profile ? isDone(profile) : false
  })
