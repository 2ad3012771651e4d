import { query, writeAndVerify } from '#/backend'
import { currentUserId } from '#/backend/session'

import { refreshUserInfo } from '../user-info'

/** Writes down that the person accepts both texts now; "now" is the database's own time. */
export async function setAgreement(): Promise<void> {
  const id = currentUserId()
  await writeAndVerify(
    () => query((db) => db.from('user_agreement').upsert({ id, terms: 'now', privacy: 'now' })),
    async () => Boolean((await refreshUserInfo())?.userAgreement),
  )
  await refreshUserInfo()
}
