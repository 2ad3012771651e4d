import { writeAndVerify } from '#/backend'
import { refreshUserInfo } from '#/features/account'
import type { UserProfilesModel } from '#/models/user-profiles'

/** Writes to the user's account. If the outcome is unknown, the refetched profile shows whether it was stored. */
export const changeAccount = (
  change: () => Promise<unknown>,
  isDone: (profile: UserProfilesModel) => boolean,
): Promise<void> =>
  writeAndVerify(change, async () => {
    const profile = await refreshUserInfo()
    return profile ? isDone(profile) : false
  })
