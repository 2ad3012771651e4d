import { query, writeAndVerify } from '#/backend'
import { currentUserId } from '#/backend/session'

import { refreshUserInfo } from '../user-info'

/** Stores the consent to terms and privacy policy. PostgreSQL turns "now" into its own time. */
export async function setAgreement(): Promise<void> {
  const id = currentUserId()
  await writeAndVerify(
    () => query((db) => db.from('user_agreement').upsert({ id, terms: 'now', privacy: 'now' })),
    async () => Boolean((await refreshUserInfo())?.userAgreement),
  )
  await refreshUserInfo()
}
