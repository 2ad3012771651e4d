/*
 * Takes a picture from the phone to the user's profile: pick, crop, upload, store the address,
 * then update the caches. The order matters: the profile must not point to a picture that is not
 * uploaded yet, and the caches change after the write has succeeded.
 */
import { query } from '#/backend'
import { updateCached } from '#/backend/query-cache'
import { currentUserId } from '#/backend/session'
import { uploadToBucket } from '#/backend/storage'
import { now } from '#/core/date-time'
import { userInfoProvider } from '#/features/account'
import { pickFiles } from '#/platform/files'
import { cropPicture } from '#/ui/pictures/crop'
import { keepUploadedImage } from '#/ui/pictures/image-request'

import { changeAccount } from './change-account'

/** Lets the user choose and crop a new profile picture. Resolves to false if they cancel. */
export async function changeAvatar(): Promise<boolean> {
  const userId = currentUserId()
  const [file] = await pickFiles('image/*')
  const picture = file && (await cropPicture(file, 1))
  // Choosing and cropping take time, in which the account may change; the picture must not go to
  // another one.
  if (!picture || userId === null || userId !== currentUserId()) return false
  // Dividing microseconds by 1000 gives milliseconds, so a later picture gets a new name.
  const name = `${userId}/avatar_${Math.floor(now().micros / 1000)}.jpg`
  const avatarUrl = await uploadToBucket('avatars', name, picture, { replaces: true })
  await changeAccount(
    () => query((db) => db.from('user_profiles').update({ avatar_url: avatarUrl }).eq('id', userId)),
    (profile) => profile.avatarUrl === avatarUrl,
  )
  keepUploadedImage(avatarUrl, picture)
  updateCached(userInfoProvider(userId), (profile) => profile && { ...profile, avatarUrl })
  return true
}
