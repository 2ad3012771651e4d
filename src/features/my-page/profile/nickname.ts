/*
 * Checks a nickname locally, sends it to a backend function and tells a rejected name from other
 * failures. The cached profile gets the name from the backend's answer; if that answer is lost,
 * the sent name is used once the refetched profile has confirmed it.
 */
import { BackendError, invokeFunction } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { isJsonObject } from '#/core/json'
import { userInfoProvider } from '#/features/account'
import { UserProfilesModel } from '#/models/user-profiles'

import { changeAccount } from './change-account'

/** 1 to 20 Latin, Korean, Japanese or Chinese characters, digits and "_". */
export const isValidNickname = (text: string): boolean => /^[\w가-힣ぁ-ゔァ-ヴー々〆〤一-龥]{1,20}$/.test(text)

export async function updateNickname(nickname: string): Promise<void> {
  // Taken before the wait, so that the update below goes to the same cache entry even if the
  // session changes meanwhile.
  const own = userInfoProvider()
  let accepted: string | null = nickname
  const change = async () => {
    const response = await invokeFunction('update-nickname', { body: { nickname } })
    accepted = UserProfilesModel.fromJson(isJsonObject(response) ? response.data : null).nickname
  }
  await changeAccount(change, (profile) => profile.nickname === nickname)
  updateCached(own, (profile) => profile && { ...profile, nickname: accepted })
}

/** Whether the backend rejected the name itself: it is taken or invalid. */
export const isNicknameRejected = (error: Error): boolean =>
  error instanceof BackendError && [400, 409, 422].includes(error.status)
