import { BackendError, invokeFunction } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { isJsonObject } from '#/core/json'
import { userInfoProvider } from '#/features/account'
import { UserProfilesModel } from '#/models/user-profiles'

import { changeAccount } from './change-account'

/** Letters, digits and "_" of the scripts that nicknames may be written in. */
export const isValidNickname = (text: string): boolean => /^[\w가-힣ぁ-ゔァ-ヴー々〆〤一-龥]{1,20}$/.test(text)

/** Gives the person another name. */
export async function updateNickname(nickname: string): Promise<void> {
  const own = userInfoProvider()
  let accepted: string | null = nickname
  const change = async () => {
    const answer = await invokeFunction('update-nickname', { body: { nickname } })
    accepted = UserProfilesModel.fromJson(isJsonObject(answer) ? answer.data : null).nickname
  }
  await changeAccount(change, (profile) => profile.nickname === nickname)
  updateCached(own, (profile) => profile && { ...profile, nickname: accepted })
}

/** Whether it was the name that the backend did not want, because it is taken or none. */
export const isNicknameRejected = (error: Error): boolean =>
  error instanceof BackendError && [400, 409, 422].includes(error.status)
