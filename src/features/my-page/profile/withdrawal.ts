import { invokeFunction } from '#/backend'
import { currentUserId } from '#/backend/session'
import { deleteFormDrafts, logout } from '#/features/account'
import { overlay } from '#/navigation'

import { changeAccount } from './change-account'

/** Ends the person's account for good, with what they have half-written, and then their session here. */
export async function withdrawAccount(): Promise<void> {
  const userId = currentUserId()
  await changeAccount(
    () => invokeFunction('delete-user', { body: { userId } }),
    (profile) => profile.id === userId && profile.deletedAt !== null,
  )
  if (userId !== null) await deleteFormDrafts(userId)
  if (currentUserId() === userId) await logout()
}

/** Answers whether the account is gone. */
export const withdrawalSheet = overlay<Record<never, never>, boolean>('WithdrawalSheet', () =>
  import('./WithdrawalSheet').then((module) => module.WithdrawalSheet),
)
